using Duskroll.Data;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.Sim;

public sealed partial class TankController
{
    private readonly Dictionary<TankController, int> _damagesReceived = [];

    /// <summary>First pass over a hit on its way to this tank: armour.</summary>
    public event Action<Hit>? EventHitInterceptor;

    /// <summary>Second pass: skills.</summary>
    public event Action<Hit>? EventPostHitInterceptor;

    /// <summary>A hit was applied to this tank.</summary>
    public event Action<TankController, Hit>? EventHitReceived;

    /// <summary>A hit of this tank was applied to another.</summary>
    public event Action<TankController, Hit>? EventHitInflicted;

    /// <summary>A shot hit this tank: by whom, and on which side.</summary>
    public event Action<TankController, TankArea>? EventShotReceived;

    /// <summary>This tank was hit: what, where, and how the surface lies.</summary>
    public event Action<AmmoData, Vector3, Vector3>? ShotTaken;

    public float TimeWithoutDamage { get; set; }

    /// <summary>Somebody took energy from it in this life.</summary>
    public bool WasHurt => _damagesReceived.Values.Any(static taken => taken > 0);

    /// <summary>Shots taken in this life.</summary>
    public int TimesHit { get; private set; }

    public TankArea LastHitArea { get; private set; }

    public int LastHitDistance { get; private set; }

    public int LastHitDamage { get; private set; }

    /// <summary>The side that decides found that a shot hit this tank.</summary>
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

    /// <summary>What a shot at this tank does before armour effects. Every factor rounds up for itself.</summary>
    public int CalculateDamage(TankController attacker, AmmoData ammo, TankArea hitArea, int distance)
    {
        var attack = attacker.BaseAttributes * attacker.AttributesChangeWith(ammo.CalculateChanges(distance));
        var damage = hitArea switch
        {
            TankArea.Front => Ceiling(attack.FrontDamageMultiplier * (CurrentAttributes.FrontArmorMultiplier * attack.BaseDamage)),
            TankArea.Back => Ceiling(attack.BackDamageMultiplier * (CurrentAttributes.BackArmorMultiplier * attack.BaseDamage)),
            TankArea.Side => Ceiling(attack.SideDamageMultiplier * (CurrentAttributes.SideArmorMultiplier * attack.BaseDamage)),
            _ => attack.BaseDamage,
        };
        if (LowEnergy)
            damage = Ceiling(attack.LowEnergyDamageMultiplier * damage);
        else if (FullEnergy)
            damage = Ceiling(attack.FullEnergyDamageMultiplier * damage);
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

    /// <summary>The most that a shot at this tank could do from where the attacker stands.</summary>
    public int CalculateHighestDamage(TankController attacker, AmmoData ammo)
    {
        var distance = DistanceTo(attacker);
        return Math.Max(
            CalculateDamage(attacker, ammo, TankArea.Front, distance),
            Math.Max(
                CalculateDamage(attacker, ammo, TankArea.Back, distance),
                CalculateDamage(attacker, ammo, TankArea.Side, distance)));
    }

    /// <summary>The bonus that the sight shows for a shot at the target: 0 is plain damage. Armour plays no part.</summary>
    public float CalculateDamageMultiplier(TankController target, in RayHit hit, int distance)
    {
        var attack = CurrentAttributes;
        var bonus = target.FullEnergy ? attack.FullEnergyDamageMultiplier - 1
            : target.LowEnergy ? attack.LowEnergyDamageMultiplier - 1
            : 0;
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

    /// <summary>The one way of every damage to a tank.</summary>
    public Hit InflictDamage(int damage, TankController who, IDamageSource? source)
    {
        var hit = new Hit(damage, who, source);
        EventHitInterceptor?.Invoke(hit);
        EventPostHitInterceptor?.Invoke(hit);
        ApplyHit(hit);
        return hit;
    }

    /// <summary>What every run shows and notes of a shot that hit this tank.</summary>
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
            _gameHud.TellHit(UserId, damage);
        if (IsLocalPlayer)
            FeelHit(who, damage);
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
