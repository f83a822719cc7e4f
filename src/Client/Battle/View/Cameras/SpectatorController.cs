using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;

namespace Duskroll.Battle.View.Cameras;

/// <summary>Spectator camera: follows one living tank, and switches to the next one after its destruction.</summary>
public sealed class SpectatorController(GameCamera camera) : Component
{
    /// <summary>Seconds that the camera stays on a destroyed tank.</summary>
    private const float TimeAtWreck = 2;

    /// <summary>Seconds that a player who is out of the match sees the killer before spectating starts.</summary>
    private const float TimeToFace = 5;

    /// <summary>Camera tilt in degrees that moves the tank above the panels at the bottom of the screen.</summary>
    private const float TiltOverOffers = 11;

    private TankNetworkManager _networkManager = null!;
    private int _selected = -1;
    private bool _spectating;
    private float _switchCameraAfterObserverKilled;
    private float _untilFirst;

    public TankController? CurrentSpectator { get; private set; }

    public event Action<TankController>? EventSpectatorSelected;

    /// <summary>Starts spectating after the player has seen the killer.</summary>
    public void InitSpectatorSoon() => _untilFirst = TimeToFace;

    /// <summary>Starts with the first living tank, or waits for one. Keeps the current tank when already spectating.</summary>
    public void InitSpectator()
    {
        (_untilFirst, camera.Tilt) = (0, 0);
        if (_spectating && CurrentSpectator.Exists())
        {
            EventSpectatorSelected?.Invoke(CurrentSpectator);
            return;
        }
        _networkManager = App.NetworkManager;
        (_spectating, _selected, CurrentSpectator) = (true, -1, null);
        camera.EnableOrbit();
        MoveToNext();
    }

    public void MoveToNext() => Move(1);

    public void MoveToPrev() => Move(-1);

    public void StopSpectating() => (_spectating, _untilFirst, camera.Tilt) = (false, 0, 0);

    protected override void OnFrame()
    {
        if (_untilFirst > 0 && (_untilFirst -= Clock.Delta) <= 0)
        {
            InitSpectator();
            camera.Tilt = TiltOverOffers;
        }
        if (!_spectating)
            return;
        if (!CurrentSpectator.Exists())
            MoveToNext();
        else if (CurrentSpectator.IsDead)
            WaitAtWreck();
        if (camera.GetTarget() is { Destroyed: false } target)
            camera.SetRotation(target.Angles.Y, camera.YMinLimit);
    }

    private void WaitAtWreck()
    {
        if (_switchCameraAfterObserverKilled <= 0)
        {
            _switchCameraAfterObserverKilled = TimeAtWreck;
            return;
        }
        _switchCameraAfterObserverKilled -= Clock.Delta;
        if (_switchCameraAfterObserverKilled <= 0)
            MoveToNext();
    }

    /// <summary>Switches to another living tank; the current one is the last choice.</summary>
    private void Move(int way)
    {
        if (!_spectating)
            return;
        var tanks = _networkManager.SpawnedOnClient;
        var place = CurrentSpectator.Exists() ? tanks.IndexOf(CurrentSpectator) : -1;
        // After a tank has left the list, its index belongs to the next one.
        _selected = place >= 0 ? place : way > 0 ? Math.Max(_selected - 1, -1) : _selected;
        for (var step = 1; step <= tanks.Count; step++)
        {
            var next = (_selected + (way * step) + (2 * tanks.Count)) % tanks.Count;
            if (tanks[next] is not { Destroyed: false, IsAlive: true } tank)
                continue;
            Select(next, tank);
            return;
        }
    }

    private void Select(int index, TankController tank)
    {
        var turret = tank.TankVisual.Turret ?? tank.TurretTransform;
        if (tank.Tank is { } data)
            camera.SetLimits(data.InGameCamera);
        // The view turns smoothly from the killer to the first tank, and begins behind later ones.
        if (CurrentSpectator == null)
        {
            camera.SwitchTarget(turret);
        }
        else
        {
            camera.SetTarget(turret);
            camera.InstantRotation(turret.Angles.Y, camera.YMinLimit);
        }
        (_selected, CurrentSpectator, _switchCameraAfterObserverKilled) = (index, tank, 0);
        EventSpectatorSelected?.Invoke(tank);
    }
}
