using Duskroll.Battle.Net;
using Duskroll.Data;

namespace Duskroll.Battle.Sim.Pickups;

/// <summary>Repairs the tank.</summary>
public sealed class FixPackItem() : Item(ItemType.FixPackItem)
{
    /// <summary>With more energy than that, a bot leaves it for somebody else.</summary>
    private const float Healthy = 0.75f;

    public override void ApplyEffect(TankController tank) => tank.FullRecover();

    public override bool Helps(TankController tank) => tank.EnergyRatio < Healthy;
}

// What these three are worth, the player's own game and the end of the match reckon from how many were collected.
public sealed class SoftCurrencyItem() : Item(ItemType.SoftCurrencyItem);

public sealed class HardCurrencyItem() : Item(ItemType.HardCurrencyItem);

public sealed class GasPackItem() : Item(ItemType.GasItem);

/// <summary>Makes the tank stronger for a time.</summary>
public abstract class BoostItem(ItemType type) : Item(type)
{
    public override void ApplyEffect(TankController tank) => tank.ActivatePowerUp(Type);

    public override bool Helps(TankController tank) => true;
}

public sealed class DamagePowerUpItem() : BoostItem(ItemType.DamagePowerUpItem);

public sealed class FireRatePowerUpItem() : BoostItem(ItemType.FireRatePowerUpItem);

/// <summary>Counts as much as the league of who takes it says, for the team, too, where kills decide the match.</summary>
public sealed class ScorePackItem() : Item(ItemType.ScoreItem)
{
    public override void ApplyEffect(TankController tank)
    {
        var score = tank.UserProfile!.Profile.League.RewardDropScore;
        tank.UserProfile.Stats.Score += score;
        App.NetworkManager.UpdateServerTeamScore(GameMode.DeathMatch, tank.Team, score);
    }

    public override bool Helps(TankController tank) => true;
}
