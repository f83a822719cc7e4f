namespace Duskroll.Battle.Sim.Ammo;

/// <summary>Counts what a tank loses to one kind of lasting ammo, on the side that decides.</summary>
public abstract class DamageOverTimeController : Component
{
    private readonly List<TimedAmmoController> _activeAmmo = [];
    private float _timer;

    /// <summary>The one that hurts now.</summary>
    public TimedAmmoController? ActiveAmmo => _activeAmmo.Find(static ammo => ammo.ActiveInScene);

    public void Register(TimedAmmoController ammo) => _activeAmmo.Add(ammo);

    public void Unregister(TimedAmmoController ammo) => _activeAmmo.Remove(ammo);

    /// <summary>None of them hurts any more; what is seen of them ends by itself.</summary>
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
