using Duskroll.Battle.Net;
using Duskroll.Data;

namespace Duskroll.Battle.Sim.Pickups;

public sealed class FixPackItem() : Item(ItemType.FixPackItem)
{
    /// <summary>Bots with a larger share of their energy leave the item to others.</summary>
    private const float Healthy = 0.75f;

    public override void ApplyEffect(TankController tank) => tank.FullRecover();

    public override bool Helps(TankController tank) => tank.EnergyRatio < Healthy;
}

// Currency and fuel are only counted here, and credited when the match ends.
public sealed class SoftCurrencyItem() : Item(ItemType.SoftCurrencyItem);

public sealed class HardCurrencyItem() : Item(ItemType.HardCurrencyItem);

public sealed class GasPackItem() : Item(ItemType.GasItem);

/// <summary>An item with a temporary boost.</summary>
public abstract class BoostItem(ItemType type) : Item(type)
{
    public override void ApplyEffect(TankController tank) => tank.ActivatePowerUp(Type);

    public override bool Helps(TankController tank) => true;
}

public sealed class DamagePowerUpItem() : BoostItem(ItemType.DamagePowerUpItem);

public sealed class FireRatePowerUpItem() : BoostItem(ItemType.FireRatePowerUpItem);

/// <summary>Adds the score that the player's league defines, in team deathmatch for the team, too.</summary>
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
