using Duskroll.Core;
using Duskroll.Services.Promotion;

namespace Duskroll.LocalServer.Accounts;

/// <summary>Links for rating the game, and the other games that it recommends.</summary>
public sealed class Promotion
{
    public string googlePlayUrl = "";
    public string appleStoreUrl = "";
    public Dictionary<string, PellixConfigData> games = [];

    public static Promotion Read() =>
        Json.Read<Promotion>(Json.Parse(File.ReadAllText(Path.Combine(ContentFolder.Find("server") ?? "", "promotion.json"))))!;

    /// <summary>The listed address that a visited one starts with; games may append something.</summary>
    public string? FindListed(string url) => games.Values.Select(static game => game.url)
        .Where(listed => listed.Length > 0 && url.StartsWith(listed, StringComparison.Ordinal)).MaxBy(static listed => listed.Length);
}
