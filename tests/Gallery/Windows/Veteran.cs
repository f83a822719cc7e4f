using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shell;
using Duskroll.Shop;

namespace Duskroll.Gallery.Windows;

/// <summary>Plays for long and owns something of everything.</summary>
internal static class Veteran
{
    public static void SignIn()
    {
        GameRun.SignIn();
        App.InitializeUserProfile(Json.Read<UserProfile>(File.ReadAllText(Path.Combine(ContentFolder.Find("server")!, "veteran.json")))!);
        App.Store.Initialize(App.UserProfile!, [], null);
        // He has seen how last week ended.
        App.UserProfile!.MarkLeagueSeen();
    }
}
