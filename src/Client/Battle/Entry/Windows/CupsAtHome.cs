using Duskroll.Battle.Net;
using Duskroll.Home;
using Duskroll.Players;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>Fetches the player's cups when he comes home, and whenever his profile has come anew, so that a prize is seen that waits in
/// one.</summary>
public sealed class CupsAtHome : HomeController
{
    public override void OnGarageHomeShown() => Fetch();

    protected override void OnEnabled() => App.ServerSyncDone += Fetch;

    protected override void OnDisabled() => App.ServerSyncDone -= Fetch;

    private static void Fetch()
    {
        if (App.UserProfile != null)
            App.UpdateTournaments();
    }
}
