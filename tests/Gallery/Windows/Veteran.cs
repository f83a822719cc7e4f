using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shell;
using Duskroll.Shop;

namespace Duskroll.Gallery.Windows;

/// <summary>An experienced player who owns items of all kinds.</summary>
internal static class Veteran
{
    public static void SignIn()
    {
        GameRun.SignIn();
        App.InitializeUserProfile(Json.Read<UserProfile>(File.ReadAllText(Path.Combine(ContentFolder.Find("server")!, "veteran.json")))!);
        App.Store.Initialize(App.UserProfile!, [], null);
        // He has already seen last week's league result.
        App.UserProfile!.MarkLeagueSeen();
    }
}
