using Duskroll.Battle.Sim.PowerUps.Support;
using Duskroll.Data;

namespace Duskroll.Battle.Sim.Bots;

// When a bot plays its cards, and what it makes of those at work.
public partial class AIController
{
    /// <summary>Whoever has less energy left than this wants to be repaired.</summary>
    private const float Hurt = 0.5f;

    /// <summary>Less than this, and a repair is of use.</summary>
    private const float Scratched = 0.75f;

    /// <summary>Who was hit so few seconds ago will be hit again.</summary>
    private const float UnderFire = 1;

    /// <summary>Who saw nobody and felt nothing for so many seconds has time.</summary>
    private const float Calm = 3;

    private const float MuchFaster = 1.3f;

    /// <summary>How far from its edge a bot still drives to a zone.</summary>
    private const float ZoneReach = 20;

    /// <summary>So near it waits for what falls from the sky.</summary>
    private const float DropReach = 8;

    /// <summary>From here a shot hardly misses.</summary>
    private const float SureDistance = 20;

    private const string SupplyDrop = "Cards/RandomDrop";

    private bool _firstPowerUpUsed;
    private bool _secondPowerUpUsed;

    /// <summary>It knows where all its enemies are: it looks for them, and aims before it sees them.</summary>
    private bool IsScouted => MyTankController.Effects.UAV > 0;

    /// <summary>By a card or a skill.</summary>
    private bool IsFast => MyTankController.Effects.MovementModifier.Current > 0
        || MyTankController.CurrentAttributes.Force > MuchFaster * MyTankController.BaseAttributes.Force;

    /// <summary>Whether a card does something for its tank right now. What finds enemies or has to come first is for before a fight, most
    /// others in it.</summary>
    public bool IsOfUse(PowerUpCardData? card) => card switch
    {
        DefenseCardData { HealthRecoverFraction: > 0 } => MyTankController.EnergyRatio < Hurt,
        // Somebody has found the range.
        DefenseCardData => MyTankController.EnergyRatio < 1 && MyTankController.TimeWithoutDamage < UnderFire,
        // It takes a while to come down, and whoever is nearer gets it.
        SupportCardData { ToSpawn.Name: SupplyDrop } => Target == null && Clock.Time - _lastSight > Calm
            && (MyTankController.TimeWithoutDamage > Calm || MyTankController.FullEnergy),
        SupportCardData { ShowAllEnemiesOnRadar: true } => Target == null,
        // A miss would waste it.
        SupportCardData { Duration: > 0 } => Target != null && Vector3.Distance(
            Target.Object.Position, MyTankController.Object.Position) < SureDistance,
        _ => Target != null,
    };

    /// <summary>Plays a card, and makes new plans with it.</summary>
    public void Play(PowerUpCardData card, Vector3 place)
    {
        NetworkManager.UsePowerUp(card, MyTankController, place);
        if (Target == null)
            MoveToRandomTarget();
    }

    /// <summary>A place in a zone that does it good, or below something useful that is on its way down, if there is one near: there it
    /// moves about, whoever comes.</summary>
    private Vector3? FindGoodGround(bool fights)
    {
        var zones = Host.Get<Zones>().All;
        for (var i = 0; i < zones.Count; i++)
        {
            var zone = zones[i];
            if (zone.IsFor(MyTankController) && (zone.Repairs ? MyTankController.EnergyRatio < Scratched : fights)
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

    /// <summary>The first card is for when the tank is almost lost, the second one for later in the battle, as soon as it is of
    /// use.</summary>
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
        _gameplayParams = _gameplayParams with { DelayToUseSecondPowerUp = _gameplayParams.DelayToUseSecondPowerUp - Clock.Delta };
        if (_gameplayParams.DelayToUseSecondPowerUp >= 0 || !IsOfUse(MyTankController.UserProfile?.BattleDeck?.ElementAtOrDefault(1)))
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
