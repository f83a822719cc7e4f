using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Messages;
using Duskroll.Data;
using Duskroll.Engine.Physics;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Tracking;

namespace Duskroll.Battle.Sim;

// The road from the trigger to the wreck begins here. Offline one run walks all of it; online it is shared:
//
//   where                    by way of                                                     what happens
//   the shooter's game       InputController.FirePress, FireButtonState                    the wish goes into the next input
//   the same, and the room   ApplyInput, FireIfAsked                                       a shell leaves the gun
//   the shooter's game       FireEffectLocal                                               he sees and hears his shot at once
//   the room                 EventFired, TankNetworkManager.TankFired, Fire                the shell meets something, or nothing
//   the room                 ServerRegisterUserShot, InflictDamage, ApplyHit               what it does to a tank, after armour and skills
//   the room                 EventHitReceived, TankCheckKill, ScoreKill                    whether that was its end, and what it is worth
//   every game               OnWorldEvent, ClientReceiveShot, ClientFired, FireEffect      the others see the shot, and all of them the hit
//   every game               OnKilled, ClientKilled, Die, Explode                          the tank bursts
public sealed partial class TankController
{
    /// <summary>Shells fly at this height, over low walls and under high ones.</summary>
    private const float FireHeight = 1.2f;

    /// <summary>Dead and exploding tanks, low walls and what is only drawn don't stop a shell.</summary>
    private const int FireIgnoreMask = -2622501;

    private const float EnergyBarOffset = 5;
    private const float EnergyBarZoomOffset = 3.2f;

    private readonly List<RayHit> _rayHits = [];
    private bool _triggerPulled;

    /// <summary>A shot was taken; on the side that decides only.</summary>
    public event Action<TankController, AmmoData>? EventFired;

    public event Action<AmmoData>? EventSelectedAmmo;

    /// <summary>A shell of an ammo that is held in limited number was used.</summary>
    public event Action<AmmoData>? EventConsumedAmmo;

    public event Action? EventMissedHit;

    /// <summary>A shot is to be seen and heard.</summary>
    public event Action<AmmoData>? Fired;

    /// <summary>This tank's shot landed: what, where, and how the surface lies.</summary>
    public event Action<AmmoData, Vector3, Vector3>? ShotLanded;

    /// <summary>The tank that the last shot of this one struck; none when it landed elsewhere.</summary>
    public TankController? LastStruck { get; private set; }

    /// <summary>Progress of the shell being loaded, 0 to 1.</summary>
    public float ReloadPercent => _gun.Progress;

    [Unused]
    public bool Reloading => _gun.IsLoading;

    public int Shells
    {
        get => _gun.Shells;
        set => _gun.Shells = value;
    }

    public int MaxShells => _gun.MostShells;

    public bool CanFire => _gun.CanFire;

    /// <summary>0 is off.</summary>
    public int ScopeLevel { get; private set; }

    public int MaxScopeLevel => CurrentAttributes.ZoomLevel;

    public bool ScopeActive => ScopeLevel > 0;

    /// <summary>Whether holding the fire button keeps firing.</summary>
    public bool AllowFireHold { get; set; }

    public AmmoData StandardAmmo => _networkManager.StandardAmmo;

    /// <summary>What the next shot fires.</summary>
    public AmmoData SelectedAmmo => (_hasInput ? _networkManager.Ammo.Get(_userInput.AmmoId) : null) ?? StandardAmmo;

    public Vector3 FireDirection => Ahead(_turretRotation);

    /// <summary>The side that decides takes a shot sooner than the players' own runs, so that none of theirs is refused.</summary>
    private float TimeBetweenShots => Role is { IsServer: true, IsClient: false } ? 0.5f : 0.75f;

    public void FireButtonState(bool pressed)
    {
        if (!_hasInput || IsDead)
            return;
        _userInput.Fire = pressed && CanFire;
        if (_userInput.Fire && IsLocalPlayer)
            _gameHud.FireSoundEffect();
        else if (pressed && !_triggerPulled && IsLocalPlayer)
            _gameHud.RefuseShot();
        _triggerPulled = pressed;
    }

    public void ScopeButtonState(int level)
    {
        ScopeLevel = level;
        var on = ScopeActive;
        _camera?.Scope(level);
        _tankBody.Render(!on);
        _gameHud.SetAllEnergyBarOffset(UserId, new Vector3(0, on ? EnergyBarZoomOffset : EnergyBarOffset, 0));
        _gameHud.UpdateScope(on, level, MaxScopeLevel);
        if (!OfflineLocalPlayer)
            return;
        if (on)
            Analytics.TutorialBattleEnterScope();
        else
            Analytics.TutorialBattleExitScope();
    }

    public void SelectAmmo(AmmoData? ammo)
    {
        if (!_hasInput || ammo == null)
            return;
        _userInput.AmmoId = ammo.UniqueId;
        EventSelectedAmmo?.Invoke(ammo);
    }

    /// <summary>Goes back to the standard ammo when the selected one is used up.</summary>
    public void CheckAmmo()
    {
        if (UserProfile is { } profile && !profile.HasAmmo(SelectedAmmo))
            SelectAmmo(StandardAmmo);
    }

    /// <summary>Traces a shot from where the turret looks.</summary>
    public Shot Fire()
    {
        if (!FireInDirection(FireDirection, out var hit))
            return default;
        var target = hit.Object.GetAbove<TankController>();
        return target is { IsAlive: true } && target != this
            ? new Shot(target, target.CalculateHitArea(hit.Normal), hit.Point, hit.Normal)
            : new Shot(hit.Point, hit.Normal);
    }

    /// <summary>The nearest thing that a shell would meet. Cloaked tanks are flown through.</summary>
    public bool FireInDirection(Vector3 direction, out RayHit hit)
    {
        hit = default;
        var found = false;
        var origin = _turretPivot.Position with { Y = FireHeight };
        _physics.RayCastAll(origin, direction, _rayHits, 1000, FireIgnoreMask);
        foreach (var each in _rayHits)
        {
            if (each.Object.GetAbove<TankController>() is { IsInvisible: true })
                continue;
            (hit, found) = (each, true);
            break;
        }
        if (IsLocalPlayer)
            _gameHud.UpdateRaycastHit(hit);
        return found;
    }

    [Unused]
    public bool FireInDirection(Vector3 direction) => FireInDirection(direction, out _);

    public bool FireHitsTank(Vector3 direction) => FireInDirection(direction, out var hit) && hit.Object.Layer == Layers.Tank;

    /// <summary>The side of this tank that a surface with this normal belongs to.</summary>
    public TankArea CalculateHitArea(Vector3 hitNormal)
    {
        var facing = Vector3.Dot(hitNormal, Ahead(Role.IsClient ? _receivedStateFromServer.Rotation : _rotation));
        return facing > 0.5f ? TankArea.Front : facing < -0.5f ? TankArea.Back : TankArea.Side;
    }

    /// <summary>Shows a shot of somebody else's tank.</summary>
    public void FireEffect(AmmoData ammo, Vector3 point, Vector3 normal)
    {
        Fired?.Invoke(ammo);
        if (!IsLocalPlayer)
            _tankBody.Shoot(ammo, point, normal);
    }

    public void FireEffectLocal(AmmoData ammo)
    {
        FireEffect(ammo, Vector3.Zero, Vector3.Zero);
        if (!IsLocalPlayer)
            return;
        var shot = Fire();
        _camera?.ShotCamAnim();
        HapticFeedback.GenerateFeedback(HapticFeedback.FeedbackType.HEAVY);
        _tankBody.Shoot(ammo, shot.HitPosition, shot.HitNormal);
    }

    /// <summary>Shows where a shot of this tank landed, and whom it struck.</summary>
    public void ClientFired(AmmoData ammo, Vector3 point, Vector3 normal, bool doHitEffect, TankController? struck = null)
    {
        LastStruck = struck;
        if (!IsLocalPlayer)
            FireEffect(ammo, point, normal);
        // A shot into the open lands nowhere.
        if (normal == Vector3.Zero)
            return;
        if (doHitEffect)
            _tankBody.Hit(ammo, point + (0.5f * normal), normal);
        ShotLanded?.Invoke(ammo, point, normal);
    }

    /// <summary>Takes the shell of a shot that counted out of the stock.</summary>
    public void ClientFiredShot(AmmoData ammo)
    {
        if (UserProfile?.ConsumeAmmo(ammo) is { } consumed)
        {
            if (IsLocalPlayer && App.UserProfile is { } player)
                player.Inventory.TryRemove(player.Inventory.OfData(consumed).FirstOrDefault(), 1);
            EventConsumedAmmo?.Invoke(consumed);
        }
        CheckAmmo();
    }

    /// <summary>The side that decides found that a shot of this tank hit nobody.</summary>
    public void MissedHit() => EventMissedHit?.Invoke();

    private void FireIfAsked(in UserInput input)
    {
        // What is replayed was fired when it happened.
        if (!input.Fire || !CanFire || _isReplaying)
            return;
        _signsOfLife.NoteShot();
        _gun.Fire(TimeBetweenShots);
        var ammo = _networkManager.Ammo.Get(input.AmmoId);
        if (ammo == null || UserProfile?.HasAmmo(ammo) != true)
            ammo = StandardAmmo;
        var role = Role;
        if (role.Presents)
            FireEffectLocal(ammo);
        if (role.Decides)
            EventFired?.Invoke(this, ammo);
        CheckAmmo();
    }
}
