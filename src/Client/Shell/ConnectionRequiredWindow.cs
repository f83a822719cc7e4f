using Duskroll.Engine.Models;
using Duskroll.Garage.Windows;
using Duskroll.Players;
using Duskroll.Tracking;

namespace Duskroll.Shell;

/// <summary>Scene after the first battle: the tank drives home while the account is created. The connection's progress only appears when
/// that takes longer.</summary>
public sealed class ConnectionRequiredWindow(StatusScreens screens) : Component
{
    private const float ResyncDelay = 2;
    private const float ProgressDelay = 5;

    /// <summary>Distance in metres that the tank approaches but never reaches, and the time constant of that approach, in
    /// seconds.</summary>
    private const float Way = 70;
    private const float Slowness = 9;

    /// <summary>How far the camera follows the departing tank, as a fraction of the distance that it has driven.</summary>
    private const float Following = 0.8f;

    private static readonly Vector3 _view = new(1.6f, 1.9f, -13);

    private Hangar _hangar = null!;
    private float _time;

    /// <summary>Creates the scene.</summary>
    public static void Open(Scene scene)
    {
        var window = new ConnectionRequiredWindow(scene.Host.Get<StatusScreens>());
        window._hangar = scene.Add(new Hangar { Place = { LocalRotation = Maths.Euler(0, 14, 0) } });
        if (App.UserProfile?.EquippedTank?.GaragePrefab?.Guid is { } model)
            window._hangar.Tank = scene.Host.Get<Templates>().Find(model)?.Make().Get<TankModel>();
        scene.Add(window);
    }

    protected override void OnStart()
    {
        if (App.UserProfile is { EditUserTutorialDone: false })
            Analytics.EnterPlayerCreatLoading();
        App.ServerSyncDone += ConnectionSuccess;
        screens.ConnectSilent = true;
        After(ProgressDelay, () => screens.ConnectSilent = false);
        After(ResyncDelay, App.ResyncServer);
    }

    protected override void OnDestroyed() => App.ServerSyncDone -= ConnectionSuccess;

    protected override void OnFrame()
    {
        _time += Clock.Delta;
        var driven = Way * (1 - MathF.Exp(-_time / Slowness));
        _hangar.Camera.Object.Position = _view + (_hangar.Place.LocalRotation.Rotate(Vector3.UnitZ) * (driven * Following));
        if (_hangar.Tank is not { } tank)
            return;
        tank.Object.LocalPosition = new(0, 0, driven);
        foreach (var (wheel, radius) in tank.Wheels)
            wheel.LocalAngles = new(driven / radius * Maths.ToDegrees, 0, 0);
    }

    private void ConnectionSuccess()
    {
        App.ServerSyncDone -= ConnectionSuccess;
        App.GoToMenus(App.MenusScreen.Garage, forceResync: false);
    }
}
