using Duskroll.Battle.Net;
using Duskroll.Home;
using Duskroll.Players;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>Fetches the player's cups at home and after each profile update, so that the badge shows a prize to collect.</summary>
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
