/*
 * Boosts or repairs the tanks that IsFor accepts while they are alive and within Radius. Begin
 * takes radius and strength from the card and registers the zone in Zones. Simulate then compares
 * the spawned tanks with the list of those inside, and calls AddEffect or RemoveEffect only on a
 * change. Gun modifiers stay under the card's Id until the tank leaves or End clears them, whereas
 * repairs are paid to the whole list about once a second.
 */
using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Sim.PowerUps.Support;

/// <summary>A zone in which the caster's team gets more damage, a higher rate of fire, or repairs.</summary>
public sealed class AreaPowerUpController : PowerUpControllerBase
{
    private const float SecondsForHealing = 1;

    /// <summary>
    /// Tanks inside as of the last step. Change it through AddEffect and RemoveEffect, so that list
    /// and modifiers stay in agreement.
    /// </summary>
    private readonly List<TankController> _tankControllers = [];
    private float _improvement;
    private float _recoverTimer;

    public float Radius { get; private set; }

    /// <summary>True for repair zones; others improve guns.</summary>
    public bool Repairs => Card is DefenseCardData;

    /// <summary>True when the zone helps the local player.</summary>
    public bool IsFriendly { get; private set; }

    protected override bool NeedsCaster => false;

    protected override bool OutlivesCaster => true;

    /// <summary>
    /// ReadSetUp must read in the same order: position, base data, radius.
    /// </summary>
    protected override void WriteSetUp(NetworkWriter writer)
    {
        writer.Write(Object.Position);
        base.WriteSetUp(writer);
        writer.Write(Radius);
    }

    protected override void ReadSetUp(NetworkReader reader)
    {
        Object.Position = reader.ReadVector3();
        base.ReadSetUp(reader);
        Radius = reader.ReadFloat();
    }

    protected override void Begin(TankController caster, Vector3 position)
    {
        Host.Get<Zones>().Add(this);
        (Radius, _improvement) = Card switch
        {
            AttackCardData attack => (attack.AreaRadius, attack.DamageIncrease),
            SupportCardData support => (support.AreaRadius, support.ReloadIncrease),
            DefenseCardData defence => (defence.AreaRadius, defence.HealthRecoverFraction),
            _ => default,
        };
    }

    protected override void BeginShowing(TankController? caster)
    {
        var match = App.NetworkManager;
        IsFriendly = match.LocalController is { } local && IsFor(local);
        match.GameHud.CreatePowerUpIcon(Object, Card?.MinimapIcon, IsFriendly);
    }

    protected override void Simulate()
    {
        foreach (var client in App.NetworkManager.SpawnedOnServer.Values)
        {
            if (client is not { IsValid: true, TankController: { } tank } || !IsFor(tank))
                continue;
            // A destroyed tank counts as outside, so it loses the effect until it is alive in the
            // zone again.
            var isInside = tank.IsAlive && Vector3.Distance(Object.Position, tank.Object.Position) <= Radius;
            if (isInside == _tankControllers.Contains(tank))
                continue;
            if (isInside)
                AddEffect(tank);
            else
                RemoveEffect(tank);
        }
        // One timer serves the whole zone and runs even when it is empty, so a tank that enters
        // just before the second is up is repaired almost at once.
        if ((_recoverTimer += Clock.PhysicsDelta) < SecondsForHealing)
            return;
        _recoverTimer = 0;
        foreach (var tank in _tankControllers)
        {
            // The loop above visits only spawned clients, so a tank whose client has gone can
            // still be listed. Rounding up gives at least 1 for a positive fraction: 0.05 of 130
            // is 6.5, so 7.
            if (Card is DefenseCardData && tank.Exists() && tank.IsAlive)
                tank.Energy += (int)MathF.Ceiling(_improvement * tank.MaxEnergy);
        }
    }

    /// <summary>Includes the last second's repair.</summary>
    protected override void TimeOver()
    {
        Simulate();
        base.TimeOver();
    }

    protected override void End()
    {
        Host.Get<Zones>().Remove(this);
        foreach (var tank in _tankControllers)
            tank.Effects.PowerUpAttributeModifiers.Remove(Id);
    }

    /// <summary>
    /// Defence cards put no modifier; their tanks only join the list that Simulate repairs.
    /// </summary>
    private void AddEffect(TankController tank)
    {
        _tankControllers.Add(tank);
        var change = new Data.Modifiers.ScaleBias(1 + _improvement, 0);
        if (Card is AttackCardData)
            tank.Effects.PowerUpAttributeModifiers.Put(Id, TankData.AttributesChange.One with { BaseDamage = change });
        else if (Card is SupportCardData)
            tank.Effects.PowerUpAttributeModifiers.Put(
                Id,
                TankData.AttributesChange.One with
                {
                    RoundsPerMinute = change,
                    BaseLongShotDistance = new(0, 0),
                    IncrementalLongShotDistance = new(0, 0),
                });
    }

    private void RemoveEffect(TankController tank)
    {
        _tankControllers.Remove(tank);
        tank.Effects.PowerUpAttributeModifiers.Remove(Id);
    }
}

/// <summary>The active zones on the authority, for bots.</summary>
internal sealed class Zones
{
    private readonly List<AreaPowerUpController> _all = [];

    public IReadOnlyList<AreaPowerUpController> All => _all;

    /// <summary>Number of zones started so far; bots choose new destinations when it changes.</summary>
    public int Begun { get; private set; }

    /// <summary>
    /// Begun grows here and never falls: if one zone ends and another starts, All still holds one,
    /// but Begun goes from 1 to 2.
    /// </summary>
    public void Add(AreaPowerUpController zone)
    {
        _all.Add(zone);
        Begun++;
    }

    public void Remove(AreaPowerUpController zone) => _all.Remove(zone);
}
