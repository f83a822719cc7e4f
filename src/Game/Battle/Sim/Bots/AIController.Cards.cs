using Duskroll.Data;

namespace Duskroll.Battle.Sim.Bots;

// When a bot plays its cards, and what it makes of those at work.
public partial class AIController
{
    /// Whoever has less energy left than this wants to be repaired.
    private const float Hurt = 0.5f;

    /// From here a shot hardly misses.
    private const float SureDistance = 20;

    private const string SupplyDrop = "Cards/RandomDrop";

    private bool _firstPowerUpUsed;
    private bool _secondPowerUpUsed;

    /// It knows where all its enemies are: it looks for them, and aims before it sees them.
    private bool IsScouted => MyTankController.UAV > 0;

    /// With good eyes or a fast engine it gets where an enemy doesn't look, and where his armour is thin.
    private bool Outflanks => IsScouted || MyTankController.MovementModifier.Current > 0;

    /// Whether a card does something for its tank right now. What finds enemies or the way to them comes before a fight, most
    /// others in it.
    public bool IsOfUse(PowerUpCardData? card) => card switch
    {
        DefenseCardData { HealthRecoverFraction: > 0 } => MyTankController.EnergyRatio < Hurt,
        SupportCardData { ShowAllEnemiesOnRadar: true } or SupportCardData { MovementIncrease: > 0 } or SupportCardData { ToSpawn.Name: SupplyDrop } => Target == null,
        // A miss would waste it.
        SupportCardData { Duration: > 0 } => Target != null && Vector3.Distance(Target.Object.Position, MyTankController.Object.Position) < SureDistance,
        _ => Target != null,
    };

    /// Plays a card, and makes new plans with it.
    public void Play(PowerUpCardData card, Vector3 place)
    {
        NetworkManager.UsePowerUp(card, MyTankController, place);
        if (Target == null)
            MoveToRandomTarget();
    }

    /// The first card is for when the tank is almost lost, the second one for later in the battle, as soon as it is of use.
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
