using Duskroll.Data;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.Sim;

public sealed partial class TankController
{
    private readonly Dictionary<TankController, int> _damagesReceived = [];

    /// <summary>Raised before a hit is applied: armour may change it.</summary>
    public event Action<Hit>? EventHitInterceptor;

    /// <summary>Raised after <see cref="EventHitInterceptor"/>: skills may change the hit.</summary>
    public event Action<Hit>? EventPostHitInterceptor;

    /// <summary>Raised after a hit on this tank was applied.</summary>
    public event Action<TankController, Hit>? EventHitReceived;

    /// <summary>Raised after a hit by this tank was applied to another one.</summary>
    public event Action<TankController, Hit>? EventHitInflicted;

    /// <summary>Raised when a shot hit this tank, with the attacker and the area.</summary>
    public event Action<TankController, TankArea>? EventShotReceived;

    /// <summary>Raised when a shot hit this tank, with the ammo, the position and the surface normal.</summary>
    public event Action<AmmoData, Vector3, Vector3>? ShotTaken;

    public float TimeWithoutDamage { get; set; }

    /// <summary>True when another tank has damaged this one since the last respawn.</summary>
    public bool WasHurt => _damagesReceived.Values.Any(static taken => taken > 0);

    /// <summary>Hits since the last respawn.</summary>
    public int TimesHit { get; private set; }

    public TankArea LastHitArea { get; private set; }

    public int LastHitDistance { get; private set; }

    public int LastHitDamage { get; private set; }

    /// <summary>Applies a shot that hit this tank. Only on the authority.</summary>
    public Hit ServerRegisterUserShot(TankController who, AmmoData ammo, Vector3 point, Vector3 normal, TankArea hitArea)
    {
        var distance = DistanceTo(who);
        var hit = InflictDamage(CalculateDamage(who, ammo, hitArea, distance), who, new ShotDamageSource(ammo, hitArea));
        if (who.UserProfile?.Stats is { } stats)
        {
            stats.AddHit(ammo.UniqueId, distance);
            stats.FrontHits += hitArea == TankArea.Front ? 1 : 0;
            stats.BackHits += hitArea == TankArea.Back ? 1 : 0;
            stats.SideHits += hitArea == TankArea.Side ? 1 : 0;
            stats.DamageInflicted += hit.Damage;
        }
        ClientReceiveShot(who, ammo, hit.Damage, point, normal, hitArea);
        return hit;
    }

    /// <summary>Damage of a shot at this tank before armour effects.</summary>
    public int CalculateDamage(TankController attacker, AmmoData ammo, TankArea hitArea, int distance)
    {
        var attack = attacker.BaseAttributes * attacker.ShotChangeWith(ammo.CalculateChanges(distance));
        var armor = CurrentAttributes;
        var (bonus, protection) = hitArea switch
        {
            TankArea.Front => (attack.FrontDamageMultiplier, armor.FrontArmorMultiplier),
            TankArea.Back => (attack.BackDamageMultiplier, armor.BackArmorMultiplier),
            TankArea.Side => (attack.SideDamageMultiplier, armor.SideArmorMultiplier),
            _ => (1, 1),
        };
        var damage = attack.CalculateDamage(bonus, protection, EnergyRatio);
        return attack.BaseLongShotDistance > 1
            ? Ceiling(CalcDamageMultiplierByDistance(attack, distance) * damage)
            : damage;
    }

    public static float CalcDamageMultiplierByDistance(in TankData.Attributes attributes, float distance)
    {
        var unit = attributes.BaseLongShotDistance;
        if (distance < unit)
            return attributes.MinLongShotDamageMultiplier;
        return distance == unit
            ? 1
            : MathF.Min(
                MathF.Max((attributes.IncrementalLongShotDistance * MathF.Floor(distance / unit)) + 1, 1),
                attributes.MaxLongShotDamageMultiplier);
    }

    /// <summary>Maximum damage of a shot at this tank from the attacker's distance, over all areas.</summary>
    public int CalculateHighestDamage(TankController attacker, AmmoData ammo)
    {
        var distance = DistanceTo(attacker);
        return Math.Max(
            CalculateDamage(attacker, ammo, TankArea.Front, distance),
            Math.Max(
                CalculateDamage(attacker, ammo, TankArea.Back, distance),
                CalculateDamage(attacker, ammo, TankArea.Side, distance)));
    }

    /// <summary>Damage bonus that the sight shows for a target, without its armour; 0 for none.</summary>
    public float CalculateDamageMultiplier(TankController target, in RayHit hit, int distance)
    {
        var attack = CurrentAttributes;
        var bonus = attack.EnergyMultiplierFor(target.EnergyRatio) - 1;
        bonus += target.CalculateHitArea(hit.Normal) switch
        {
            TankArea.Side => attack.SideDamageMultiplier,
            TankArea.Back => attack.BackDamageMultiplier,
            _ => attack.FrontDamageMultiplier,
        } - 1;
        bonus += (1f * SelectedAmmo.CalculateModifier(distance)) - 1;
        if (attack.BaseLongShotDistance > 1)
            bonus += CalcDamageMultiplierByDistance(attack, distance) - 1;
        return bonus;
    }

    /// <summary>Applies all damage to this tank, from any source.</summary>
    public Hit InflictDamage(int damage, TankController who, IDamageSource? source)
    {
        var hit = new Hit(damage, who, source);
        EventHitInterceptor?.Invoke(hit);
        EventPostHitInterceptor?.Invoke(hit);
        ApplyHit(hit);
        return hit;
    }

    /// <summary>Records and shows a shot that hit this tank. Called on all clients.</summary>
    public void ClientReceiveShot(TankController who, AmmoData ammo, int damage, Vector3 point, Vector3 normal, TankArea hitArea)
    {
        TimeWithoutDamage = 0;
        TimesHit++;
        LastHitArea = hitArea;
        LastHitDistance = DistanceTo(who);
        LastHitDamage = damage;
        EventShotReceived?.Invoke(who, hitArea);
        who.ClientFired(ammo, point, normal, who != this && IsAlive, this);
        if (who.IsLocalPlayer && who != this)
            _gameHud.ShowHit(UserId, damage);
        if (IsLocalPlayer)
            ShowHitDirection(who, damage);
        else if (Role is { IsClient: true, IsServer: false } && hitArea == TankArea.Back && damage > 0)
            _gameHud.PlayCritical(UserId);
        ShotTaken?.Invoke(ammo, point, normal);
        if (IsAlive)
            _tankBody.ReceiveShot();
    }

    private void InterceptHitWithArmor(Hit hit)
    {
        var absorbed = Maths.Clamp01(Effects.ArmorModifier.Current - hit.Source.ArmorPenetration);
        hit.Damage -= Ceiling(absorbed * hit.Damage);
    }

    private void ApplyHit(Hit hit)
    {
        var taken = Math.Min(_energy, hit.Damage);
        Energy -= hit.Damage;
        _damagesReceived[hit.Attacker] = _damagesReceived.GetValueOrDefault(hit.Attacker) + taken;
        if (taken > 0)
            TimeWithoutDamage = 0;
        hit.Damage = taken;
        EventHitReceived?.Invoke(this, hit);
        hit.Attacker.EventHitInflicted?.Invoke(this, hit);
    }

    private static int Ceiling(float x) => (int)MathF.Ceiling(x);
}
