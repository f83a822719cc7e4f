using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Messages;
using Duskroll.Data;
using Duskroll.Engine.Physics;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Tracking;

namespace Duskroll.Battle.Sim;

// The steps of a shot, from the trigger to the wreck. Offline matches run all of them in one process.
//
//   where                      method                                                     effect
//   shooter's client           InputController.FirePress, FireButtonState                 the next tick's input fires
//   shooter's client, server   ApplyInput, FireIfAsked                                    a shell leaves the gun
//   shooter's client           FireEffectLocal                                            the shot is shown and heard at once
//   server                     EventFired, TankNetworkManager.TankFired, Fire             the shot's ray is traced
//   server                     ServerRegisterUserShot, InflictDamage, ApplyHit            damage after armour and skills
//   server                     EventHitReceived, TankCheckKill, ScoreKill                 kill and score
//   all clients                OnWorldEvent, ClientReceiveShot, ClientFired, FireEffect   the others see the shot, and all see the hit
//   all clients                OnKilled, ClientKilled, Die, Explode                       the tank explodes
public sealed partial class TankController
{
    /// <summary>Height of all shots in metres: above low walls, below the tops of high ones.</summary>
    private const float FireHeight = 1.2f;

    /// <summary>Layers that shots ignore: destroyed and exploding tanks, low walls and decoration.</summary>
    private const int FireIgnoreMask = -2622501;

    private const float EnergyBarOffset = 5;
    private const float EnergyBarZoomOffset = 3.2f;

    private readonly List<RayHit> _rayHits = [];
    private bool _triggerPulled;

    /// <summary>Raised for each shot, only on the authority.</summary>
    public event Action<TankController, AmmoData>? EventFired;

    public event Action<AmmoData>? EventSelectedAmmo;

    /// <summary>Raised when a shell of limited ammo was used.</summary>
    public event Action<AmmoData>? EventConsumedAmmo;

    public event Action? EventMissedHit;

    /// <summary>Raised when a shot becomes visible and audible.</summary>
    public event Action<AmmoData>? Fired;

    /// <summary>Raised when this tank's shot hit something, with the ammo, the position and the surface normal.</summary>
    public event Action<AmmoData, Vector3, Vector3>? ShotLanded;

    /// <summary>The tank hit by this one's last shot, or null.</summary>
    public TankController? LastStruck { get; private set; }

    /// <summary>Progress of reloading, from 0 to 1.</summary>
    public float ReloadPercent => _gun.Progress;

    [Unused]
    public bool Reloading => _gun.IsLoading;

    public int Shells
    {
        get => _gun.Shells;
        set => _gun.Shells = value;
    }

    public int MaxShells => _gun.MaxShells;

    public bool CanFire => _gun.CanFire;

    /// <summary>0 while the scope is off.</summary>
    public int ScopeLevel { get; private set; }

    /// <summary>0 for a destroyed tank, which has no scope.</summary>
    public int MaxScopeLevel => IsAlive ? CurrentAttributes.ZoomLevel : 0;

    public bool ScopeActive => ScopeLevel > 0;

    public bool AllowFireHold { get; set; }

    public AmmoData StandardAmmo => _networkManager.StandardAmmo;

    /// <summary>Ammo of the next shot.</summary>
    public AmmoData SelectedAmmo => _networkManager.Ammo.Get(_userInput.AmmoId) ?? StandardAmmo;

    public Vector3 FireDirection => Ahead(_turretRotation);

    /// <summary>Minimum seconds between shots. Shorter on the authority, so that latency doesn't reject a player's shot.</summary>
    private float TimeBetweenShots => Role is { IsServer: true, IsClient: false } ? 0.5f : 0.75f;

    /// <summary>Pulls or releases the trigger. The next tick fires also when it was released before.</summary>
    public void FireButtonState(bool pressed)
    {
        if (IsDead)
            return;
        var fires = pressed && CanFire && !IsWaitingForServer;
        if (pressed && !fires && !_triggerPulled && IsLocalPlayer)
            _gameHud.RefuseShot();
        _userInput.Fire |= fires;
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
        if (ammo == null)
            return;
        _userInput.AmmoId = ammo.UniqueId;
        EventSelectedAmmo?.Invoke(ammo);
    }

    /// <summary>Selects the standard ammo when the selected one is used up.</summary>
    public void CheckAmmo()
    {
        if (UserProfile is { } profile && !profile.HasAmmo(SelectedAmmo))
            SelectAmmo(StandardAmmo);
    }

    /// <summary>Traces a shot along the turret's direction.</summary>
    public Shot Fire()
    {
        if (!FireInDirection(FireDirection, out var hit))
            return default;
        var target = hit.Object.GetAbove<TankController>();
        return target is { IsAlive: true } && target != this
            ? new Shot(target, target.CalculateHitArea(hit.Normal), hit.Point, hit.Normal)
            : new Shot(hit.Point, hit.Normal);
    }

    /// <summary>Finds the nearest object that a shot would hit, ignoring cloaked tanks.</summary>
    public bool FireInDirection(Vector3 direction, out RayHit hit, Vector3 offset = default)
    {
        hit = default;
        var found = false;
        var origin = (_turretPivot.Position + offset) with { Y = FireHeight };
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

    /// <summary>The area of this tank to which a surface normal belongs.</summary>
    public TankArea CalculateHitArea(Vector3 hitNormal)
    {
        var facing = Vector3.Dot(hitNormal, Ahead(Role.IsClient ? _receivedStateFromServer.Rotation : _rotation));
        return facing > 0.5f ? TankArea.Front : facing < -0.5f ? TankArea.Back : TankArea.Side;
    }

    /// <summary>Shows a shot of this tank; the local player's own is drawn by <see cref="FireEffectLocal"/>.</summary>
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
        _gameHud.FireSoundEffect();
        _camera?.ShotCamAnim();
        HapticFeedback.GenerateFeedback(HapticFeedback.FeedbackType.HEAVY);
        _tankBody.Shoot(ammo, shot.HitPosition, shot.HitNormal);
    }

    /// <summary>Shows the impact of this tank's shot, and its sound and flash for other players.</summary>
    public void ClientFired(AmmoData ammo, Vector3 point, Vector3 normal, bool doHitEffect, TankController? struck = null)
    {
        LastStruck = struck;
        if (!IsLocalPlayer)
            FireEffect(ammo, point, normal);
        // A shot without a hit has no impact.
        if (normal == Vector3.Zero)
            return;
        if (doHitEffect)
            _tankBody.Hit(ammo, point + (0.5f * normal), normal);
        ShotLanded?.Invoke(ammo, point, normal);
    }

    /// <summary>Removes the shell of a confirmed shot from the stock.</summary>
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

    /// <summary>Called on the authority when a shot of this tank hit nobody.</summary>
    public void MissedHit() => EventMissedHit?.Invoke();

    private void FireIfAsked(in UserInput input)
    {
        // Replayed inputs don't fire again.
        if (_isReplaying)
            return;
        _gun.UpdatePause();
        if (!input.Fire || !CanFire)
            return;
        _activity.RecordShot();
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
