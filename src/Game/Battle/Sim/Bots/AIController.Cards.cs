using Duskroll.Battle.Sim.PowerUps.Support;
using Duskroll.Data;

namespace Duskroll.Battle.Sim.Bots;

// When a bot plays its cards, and how it uses active ones.
public partial class AIController
{
    /// <summary>Below this share of its energy, a bot plays a repair card.</summary>
    private const float RepairThreshold = 0.5f;

    /// <summary>Below this share of its energy, a bot drives to a repair zone.</summary>
    private const float ZoneThreshold = 0.75f;

    /// <summary>Seconds after a hit during which the bot expects the next.</summary>
    private const float UnderFire = 1;

    /// <summary>Seconds without contact or damage after which the bot has time for a supply drop.</summary>
    private const float Calm = 3;

    private const float MuchFaster = 1.3f;

    /// <summary>Distance in metres from a zone's edge within which bots drive there.</summary>
    private const float ZoneReach = 20;

    /// <summary>Distance in metres at which a bot waits for a parachute drop.</summary>
    private const float DropReach = 8;

    /// <summary>Distance in metres within which a shot rarely misses.</summary>
    private const float SureDistance = 20;

    private const string SupplyDrop = "Cards/RandomDrop";

    private bool _firstPowerUpUsed;
    private bool _secondPowerUpUsed;

    /// <summary>Seconds of life until the second card may be played.</summary>
    private float _secondPowerUpDelay;

    /// <summary>True while a reconnaissance effect shows all enemies: the bot hunts them and aims before it sees them.</summary>
    private bool IsScouted => MyTankController.Effects.UAV > 0;

    /// <summary>True while a card or skill makes the tank much faster.</summary>
    private bool IsFast => MyTankController.Effects.MovementModifier.Current > 0
        || MyTankController.CurrentAttributes.Force > MuchFaster * MyTankController.BaseAttributes.Force;

    /// <summary>True when playing the card makes sense now. Reconnaissance and supplies are for the time before a fight, most others for
    /// the fight.</summary>
    public bool IsOfUse(PowerUpCardData? card) => card switch
    {
        DefenseCardData { HealthRecoverFraction: > 0 } => MyTankController.EnergyRatio < RepairThreshold,
        // The tank has just been hit and the enemy is still aiming at it.
        DefenseCardData => MyTankController.EnergyRatio < 1 && MyTankController.TimeWithoutDamage < UnderFire,
        // A drop takes time to land, and nearby enemies may take it first.
        SupportCardData { ToSpawn.Name: SupplyDrop } => Target == null && Clock.Time - _lastSight > Calm
            && (MyTankController.TimeWithoutDamage > Calm || MyTankController.FullEnergy),
        SupportCardData { ShowAllEnemiesOnRadar: true } => Target == null,
        // These cards are wasted by a miss.
        SupportCardData { Duration: > 0 } => Target != null && Vector3.Distance(
            Target.Object.Position, MyTankController.Object.Position) < SureDistance,
        _ => Target != null,
    };

    /// <summary>Plays a card, and chooses a new destination that makes use of it.</summary>
    public void Play(PowerUpCardData card, Vector3 place)
    {
        NetworkManager.UsePowerUp(card, MyTankController, place);
        if (Target == null)
            MoveToRandomTarget();
    }

    /// <summary>Finds a position inside a nearby zone that helps the tank, or below a useful parachute drop; null without one.</summary>
    private Vector3? FindGoodGround(bool fights)
    {
        var zones = Host.Get<Zones>().All;
        for (var i = 0; i < zones.Count; i++)
        {
            var zone = zones[i];
            if (zone.IsFor(MyTankController) && (zone.Repairs ? MyTankController.EnergyRatio < ZoneThreshold : fights)
                && Vector3.Distance(zone.Object.Position, MyTankController.Object.Position) < zone.Radius + ZoneReach)
                return Around(zone.Object.Position, 0.8f * zone.Radius);
        }
        return FindFallingLoot() is { } falling ? Around(falling.Object.Position with { Y = 0 }, DropReach) : null;
    }

    private Vector3 Around(Vector3 middle, float radius)
    {
        var way = Host.Random.InsideCircle(radius);
        return middle + new Vector3(way.X, 0, way.Y);
    }

    /// <summary>Plays the first card when the tank is almost destroyed, and the second one later in the battle, as soon as it makes
    /// sense.</summary>
    private void UserPowerUps()
    {
        if (MyTankController.IsDead)
            return;
        if (!_firstPowerUpUsed && MyTankController.EnergyRatio < 0.2f)
        {
            _firstPowerUpUsed = true;
            UsePowerUp(0);
        }
        if (_secondPowerUpUsed)
            return;
        _secondPowerUpDelay -= Clock.Delta;
        if (_secondPowerUpDelay >= 0 || !IsOfUse(MyTankController.UserProfile?.BattleDeck?.ElementAtOrDefault(1)))
            return;
        _secondPowerUpUsed = true;
        UsePowerUp(1);
    }

    private void UsePowerUp(int slot)
    {
        if (Host.Random.Value <= _gameplayParams.UserPowerUpChance
            && MyTankController.UserProfile?.BattleDeck is { } deck && slot < deck.Count && deck[slot] is { } card)
            Play(card, MyTankController.Object.Position);
    }
}
