using System.Collections;
using Duskroll.Engine.Models;
using Duskroll.Garage.Windows;
using Duskroll.Players;
using Duskroll.Tracking;

namespace Duskroll.Shell;

/// After the first battle the crew drives home, and meanwhile the player gets his account. Only when that takes longer than
/// the way does he see that the game connects.
public sealed class ConnectionRequiredWindow(StatusScreens screens) : Component
{
    private const float QuietTime = 2;
    private const float Way = 26;
    private const float TimeOnTheWay = 5;

    private TankModel? _tank;

    /// Puts the garage and the way to it into a scene.
    public static void Open(Scene scene)
    {
        var window = new ConnectionRequiredWindow(scene.Host.Get<StatusScreens>());
        var hangar = scene.Add(new Hangar());
        if (App.UserProfile?.EquippedTank?.GaragePrefab?.Guid is { } model)
            hangar.Tank = window._tank = scene.Host.Get<Templates>().Find(model)?.Make().Get<TankModel>();
        scene.Add(window);
    }

    protected override void OnStart()
    {
        if (App.UserProfile is { EditUserTutorialDone: false })
            Analytics.EnterPlayerCreatLoading();
        App.ServerSyncDone += ConnectionSuccess;
        screens.ConnectSilent = true;
        StartRoutine(DriveHome());
        After(QuietTime, App.ResyncServer);
    }

    protected override void OnDestroyed() => App.ServerSyncDone -= ConnectionSuccess;

    private IEnumerator DriveHome()
    {
        for (var time = 0f; time < TimeOnTheWay; time += Clock.Delta)
        {
            var left = 1 - (time / TimeOnTheWay);
            if (_tank != null)
                _tank.Object.LocalPosition = new(0, 0, -Way * left * left);
            yield return null;
        }
        screens.ConnectSilent = false;
    }

    private void ConnectionSuccess()
    {
        App.ServerSyncDone -= ConnectionSuccess;
        App.GoToMenus(App.MenusScreen.Garage, forceResync: false);
    }
}
