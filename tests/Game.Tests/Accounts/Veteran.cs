using Duskroll.LocalServer.Accounts;

namespace Duskroll.Tests.Accounts;

/// <summary>An experienced player, who owns something of each kind.</summary>
internal static class Veteran
{
    public static void Become(Player player)
    {
        var (id, publicId) = (player.User.id, player.User.publicId);
        Json.Overwrite(player.User, Json.Parse(File.ReadAllText(Path.Combine(ContentFolder.Find("server")!, "veteran.json")))!.AsObject());
        (player.User.id, player.User.publicId) = (id, publicId);
    }
}
