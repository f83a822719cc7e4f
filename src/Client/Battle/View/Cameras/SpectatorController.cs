using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;

namespace Duskroll.Battle.View.Cameras;

/// <summary>Lets somebody without a tank watch the match: follows one living tank at a time, and goes on to the next one when it is
/// gone.</summary>
public sealed class SpectatorController(GameCamera camera) : Component
{
    /// <summary>Seconds that a destroyed tank is still looked at.</summary>
    private const float TimeToMourn = 2;

    /// <summary>Seconds that who has lost his last life looks at who took it.</summary>
    private const float TimeToFace = 5;

    /// <summary>Lifts the tank over what he is still offered then, in degrees.</summary>
    private const float TiltOverOffers = 11;

    private TankNetworkManager _networkManager = null!;
    private int _selected = -1;
    private bool _spectating;
    private float _switchCameraAfterObserverKilled;
    private float _untilFirst;

    public TankController? CurrentSpectator { get; private set; }

    public event Action<TankController>? EventSpectatorSelected;

    /// <summary>Begins to watch by itself once the end of the own tank has been seen.</summary>
    public void InitSpectatorSoon() => _untilFirst = TimeToFace;

    /// <summary>Begins with the first tank that lives, or waits for one. Who watches already stays with his.</summary>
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
            Mourn();
        if (camera.GetTarget() is { Destroyed: false } target)
            camera.SetRotation(target.Angles.Y, camera.YMinLimit);
    }

    private void Mourn()
    {
        if (_switchCameraAfterObserverKilled <= 0)
        {
            _switchCameraAfterObserverKilled = TimeToMourn;
            return;
        }
        _switchCameraAfterObserverKilled -= Clock.Delta;
        if (_switchCameraAfterObserverKilled <= 0)
            MoveToNext();
    }

    /// <summary>The tank that is watched comes last: where it is the only one, it stays.</summary>
    private void Move(int way)
    {
        if (!_spectating)
            return;
        var tanks = _networkManager.SpawnedOnClient;
        var place = CurrentSpectator.Exists() ? tanks.IndexOf(CurrentSpectator) : -1;
        // In the place of one who left stands the next one.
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
        // The first one is flown to from where the own tank was.
        if (CurrentSpectator == null)
            camera.SwitchTarget(turret);
        else
            camera.SetTarget(turret);
        (_selected, CurrentSpectator, _switchCameraAfterObserverKilled) = (index, tank, 0);
        EventSpectatorSelected?.Invoke(tank);
    }
}
