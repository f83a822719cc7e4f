/*
 * Connects a tank to the input, camera and HUD of its player, and keeps the part of death and
 * respawn that other tanks need too. OnOwnerStart finds the input controller and camera, then
 * enters the dead or the living state through KilledLocal or RespawnLocal. PresentToLocalPlayer
 * then moves camera and sight, and hands over to WaitToRespawn while a respawn is pending.
 * KilledLocal and RespawnLocal also run for tanks that others drive, so their HUD and camera steps
 * are guarded by IsLocalPlayer or Role. WhoKilledMe has to be set before KilledLocal, which picks
 * the tank to look at from it.
 */
using System.Collections;
using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Messages;
using Duskroll.Data;
using Duskroll.Tracking;

namespace Duskroll.Battle.Sim;

// What a tank does for the player who drives it on this process: camera, sight, windows and the idle rule.
public sealed partial class TankController
{
    /// <summary>Distance of the sight in metres when the gun aims at nothing.</summary>
    private const float OpenAimDistance = 300;

    private readonly ActivityDetector _activity = new();
    /// <summary>
    /// Gets the gun's pose stamped with physics time and is read at frame time, so the sight
    /// doesn't depend on the pose of the last physics step alone.
    /// </summary>
    private readonly SteppedMotion _gunMotion = new();

    /// <summary>
    /// This and the camera are looked up in OnOwnerStart and are null before it, hence the null
    /// checks wherever they are used.
    /// </summary>
    private InputController? _inputController;
    private IGameCamera? _camera;

    /// <summary>The tank that the destroyed player looks at, and for how many seconds it has been a wreck.</summary>
    private TankController? _faced;
    private float _facedWreckFor;

    /// <summary>True while the local player is blinded.</summary>
    public bool IsInBlinding { get; private set; }

    public void CameraFollowLocalPlayer()
    {
        if (IsLocalPlayer && _tankBody.Turret is { } turret)
            _camera?.SetTarget(turret);
    }

    /// <summary>Enables or disables camera, controls and sight, for cutscenes.</summary>
    [Unused]
    public void SetCameraActive(bool active)
    {
        _camera?.SetActive(active);
        if (_inputController.Exists())
        {
            _inputController.Enabled = active;
            // Clears a held trigger, so that it doesn't count as pulled across the switch. A shot
            // already asked for stays in the input, and a destroyed tank ignores the call.
            FireButtonState(false);
        }
        if (active)
        {
            _gameHud.ShowSightAim();
            return;
        }
        _gameHud.HideEnergyBar(UserId);
        _gameHud.HideSightAim();
        _inputController?.DeactivateScope();
    }

    public void SetLocalPlayerBlind(Data.AmmoData ammo, float time)
    {
        if (!IsLocalPlayer)
            return;
        // No timer starts here: the duration goes only to the HUD, and the flag stays set until
        // UnSetLocalPlayerBlind.
        IsInBlinding = true;
        _gameHud.SetBlind(ammo, time);
    }

    public void UnSetLocalPlayerBlind()
    {
        if (!IsLocalPlayer)
            return;
        IsInBlinding = false;
        _gameHud.UnSetBlind();
    }

    /// <summary>Requests to play a card of the deck; ignored for an empty slot.</summary>
    public void ActivateCardPowerUp(int slot, Vector3 position)
    {
        // ElementAtOrDefault gives null for a slot outside the deck too, so a negative or too
        // large number is ignored like an empty one.
        if (UserProfile?.BattleDeck?.ElementAtOrDefault(slot) == null)
            return;
        _networkManager.LocalClient?.Connection?.Send(
            BattleMessages.PlayPowerUpCard, new PowerUpCardEvent { WhoId = UserId, PowerUpSlot = (short)slot, Position = position },
            BattleMessages.EventChannel);
    }

    protected override void OnOwnerStart()
    {
        _inputController = Host.Scenes.Find<InputController>();
        _inputController?.RegisterControlable(this);
        _gameHud.Setup(_aim!, this);
        _gameHud.HideEnergyBar(UserId);
        ShowLoot();
        _camera = Host.Scenes.Find<IGameCamera>();
        if (_camera != null && _tank != null)
        {
            _camera.SetLimits(_tank.InGameCamera);
            CameraFollowLocalPlayer();
            _camera.InstantRotation(_turretTargetRotation, _camera.YMinLimit);
            _camera.EnableOrbit();
        }
        _inputController?.ForceInput(0, false);
        ResetTurretDrag();
        Ready();
        // A player can take over a tank that is already destroyed; the wait then goes on from the
        // server's time instead of starting at 0.
        if (IsDead)
            KilledLocal(_receivedStateFromServer.RespawnTime, 0);
        else
            RespawnLocal(_receivedStateFromServer.Tick);
        // Has to follow the branch above, since both of its paths call DeactivatePowerUps.
        ResumeBoosts();
        _userInput.Tick = _receivedStateFromServer.Tick;
    }

    /// <summary>Point at which the sight rests when the gun points in a direction without obstacles.</summary>
    public Vector3 FindOpenAim(Vector3 direction) => (_turretPivot.Position with { Y = FireHeight }) + (direction * OpenAimDistance);

    private void PresentToLocalPlayer()
    {
        if (IsAlive && _inputController is { AimsWithMouse: true })
            // The turret follows at its own speed.
            _camera?.TurnWithAim(_userInput.TurretAngle);
        else if (IsAlive)
            _camera?.SetRotation(_turretTargetRotation, _camera.YMinLimit);
        else if (_waitingToRespawn)
            WaitToRespawn();
        _camera?.Speed = IsAlive ? MathF.Abs(Velocity) : 0;
        _gunMotion.Add(Clock.PhysicsTime, _turretPivot.Position, _turretPivot.Rotation);
        var (place, turn) = _gunMotion.At(Clock.Time);
        // The offset from the pivot's present position to its smoothed one. FireInDirection adds
        // it to the ray's origin, while FindOpenAim starts at the unsmoothed pivot and needs it
        // added afterwards.
        var (way, aim) = (place - _turretPivot.Position, turn.Rotate(Vector3.UnitZ));
        _aim?.Position = FireInDirection(aim, out var hit, way) ? hit.Point : FindOpenAim(aim) + way;
        _gameHud.SetHoldActive(_inputController is { HoldingFire: true });
    }

    /// <summary>Once the killer's wreck is gone as well, the camera turns to who destroyed him.</summary>
    private void WaitToRespawn()
    {
        const float wreckTime = 2;
        _gameHud.UpdateRespawnCountDown(_respawnTime - _currentRespawnTime);
        // The time grows only while the faced tank is a wreck, and 2 seconds is also when Explode
        // hides it. If A destroyed this tank and B then destroyed A, the camera turns to B; while
        // B is dead or cloaked, the test is repeated on each call.
        if (_faced is { IsDead: true } && (_facedWreckFor += Clock.Delta) > wreckTime
            && _networkManager.TankControllerFromId(_faced.WhoKilledMe) is { IsAlive: true, IsInvisible: false } next)
            Face(next);
    }

    private void Face(TankController killer)
    {
        (_faced, _facedWreckFor) = (killer, 0);
        _camera?.Face(killer.TankBody);
    }

    /// <summary>
    /// The first argument is the time already waited: with a respawn time of 10 and 4 passed in,
    /// CountDownToRespawn has 6 seconds left. The second only delays the window.
    /// </summary>
    private void KilledLocal(float currentRespawnTime, float showDelay)
    {
        if (Role.Presents)
            _gameHud.HideEnergyBar(UserId);
        if (IsLocalPlayer)
        {
            _gameHud.DeactivatePowerUpButton();
            _gameHud.HideSightAim();
            _inputController?.DeactivateScope();
            // Forgets the killer of an earlier death, so that WaitToRespawn follows nobody when no
            // tank is found for WhoKilledMe.
            _faced = null;
            if (_networkManager.TankControllerFromId(WhoKilledMe) is { } killer)
                Face(killer);
        }
        if (!DontRespawn)
        {
            // Set for tanks of other players as well, because the authority respawns each tank
            // when this countdown ends.
            _waitingToRespawn = true;
            _currentRespawnTime = currentRespawnTime;
            if (IsLocalPlayer)
                StartRoutine(Show(showDelay, () => _gameHud.ShowRespawnWindow(_respawnTime)));
        }
        else if (IsLocalPlayer)
        {
            _networkManager.ClientState.IsOut = true;
            Spectating = true;
            _gameHud.HideShotButton();
            _gameHud.HideScopeButton();
            _gameHud.HideAmmoSelector();
            _gameHud.DeactivatePowerUpButton();
            StartRoutine(Show(showDelay, _gameHud.ShowSpectateWindow));
        }
        DeactivatePowerUps();

        IEnumerator Show(float delay, Action show)
        {
            if (delay > 0)
                yield return Wait.Seconds(delay);
            // In the last second, the results are shown instead.
            if (_networkManager.Result == null)
                show();
        }
    }

    private void RespawnLocal(int tick)
    {
        // Predictions made before the respawn no longer fit the tank's new place.
        _prediction.Clear();
        if (IsLocalPlayer && !(_offlinePlay && DontRespawn))
        {
            _inputController?.DeactivateScope();
            _camera?.InstantRotation(_turretTargetRotation, _camera.YMinLimit);
            _inputController?.ForceInput(0, false);
            ResetTurretDrag();
            _gameHud.HideRespawnWindow();
        }
        _lastRespawnTick = tick;
        DeactivatePowerUps();
    }

    /// <summary>Shows the direction and strength of a hit to the local player.</summary>
    private void ShowHitDirection(TankController who, int damage)
    {
        var aim = Ahead(_turretTargetRotation);
        var toAttacker = who.Object.Position - Object.Position;
        // The cross product gives the side: aiming along +Z with the attacker towards +X, its Y is
        // negative, and so is the angle.
        _gameHud.HitMe(Maths.Angle(aim, toAttacker) * Sign(Vector3.Cross(toAttacker, aim).Y));
        // A hit for half of the full energy gives 0.5, thus a shake of 0.625 and a count of 4, as
        // 4.5 rounds to the even number.
        var share = (float)damage / MaxEnergy;
        _camera?.Shake(0.1f, Maths.Lerp(0.5f, 0.75f, share), (int)MathF.Round(Maths.Lerp(3f, 6f, share)), false);
    }

    private void RecordDriving(float way)
    {
        // FireIfAsked reports shots to the same detector, so driving and firing both count as
        // activity.
        if (_activity.RecordDistance(way))
            _gameHud.LimitTime = 0;
    }
}
