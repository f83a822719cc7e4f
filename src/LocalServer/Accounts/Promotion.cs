using Duskroll.Core;
using Duskroll.Services.Promotion;

namespace Duskroll.LocalServer.Accounts;

/// <summary>Where the game can be rated, and which other games it recommends.</summary>
public sealed class Promotion
{
    public string googlePlayUrl = "";
    public string appleStoreUrl = "";
    public Dictionary<string, PellixConfigData> games = [];

    public static Promotion Read() =>
        Json.Read<Promotion>(Json.Parse(File.ReadAllText(Path.Combine(ContentFolder.Find("server") ?? "", "promotion.json"))))!;

    /// <summary>The listed address that somebody followed. Games may put something of their own behind it.</summary>
    public string? FindListed(string url) => games.Values.Select(static game => game.url)
        .Where(listed => listed.Length > 0 && url.StartsWith(listed, StringComparison.Ordinal)).MaxBy(static listed => listed.Length);
}
