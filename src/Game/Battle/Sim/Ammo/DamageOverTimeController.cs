namespace Duskroll.Battle.Sim.Ammo;

/// <summary>Damage over time from one kind of special ammo on a tank. Only on the authority.</summary>
public abstract class DamageOverTimeController : Component
{
    private readonly List<TimedAmmoController> _activeAmmo = [];
    private float _timer;

    /// <summary>The effect that deals damage now, or null; the others are queued.</summary>
    public TimedAmmoController? ActiveAmmo => _activeAmmo.Find(static ammo => ammo.ActiveInScene);

    public void Register(TimedAmmoController ammo) => _activeAmmo.Add(ammo);

    public void Unregister(TimedAmmoController ammo) => _activeAmmo.Remove(ammo);

    /// <summary>Stops all damage; the visual effects end by themselves.</summary>
    public void PutOut() => _activeAmmo.Clear();

    protected override void OnPhysicsStep()
    {
        if (ActiveAmmo is not { } ammo)
        {
            _timer = 0;
            return;
        }
        _timer += Clock.PhysicsDelta;
        if (_timer < ammo.DamageInterval)
            return;
        _timer = 0;
        ammo.ApplyDamage();
    }
}
