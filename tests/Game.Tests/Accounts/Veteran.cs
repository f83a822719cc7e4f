using System.Text.Json.Nodes;
using Duskroll.LocalServer.Accounts;

namespace Duskroll.Tests.Accounts;

/// <summary>An experienced player, who owns something of each kind.</summary>
internal static class Veteran
{
    public static void Become(Player player)
    {
        var (id, publicId) = (player.User.id, player.User.publicId);
        Json.Overwrite(player.User, Read());
        (player.User.id, player.User.publicId) = (id, publicId);
    }

    /// <summary>Marks all tutorials as finished, and changes nothing else of the account.</summary>
    public static void SkipTutorials(Player player) => Json.Overwrite(
        player.User, new JsonObject(Read().Where(static field => field.Key.StartsWith("finished", StringComparison.Ordinal))
            .Select(static field => KeyValuePair.Create(field.Key, field.Value?.DeepClone()))));

    private static JsonObject Read() =>
        Json.Parse(File.ReadAllText(Path.Combine(ContentFolder.Find("server")!, "veteran.json")))!.AsObject();
}
