using Duskroll.Crates;

namespace Duskroll.Battle.Net;

/// <summary>Rewards of the local player for a battle; the "Premium" ones are what a VIP gets.</summary>
public sealed record EndGameReward
{
    public int SoftCurrency { get; init; }

    public int SoftCurrencyPremium { get; init; }

    public int HardCurrency { get; init; }

    public int SoftPacks { get; init; }

    public int SoftPacksPremium { get; init; }

    public int HardPacks { get; init; }

    public int GasPacks { get; init; }

    /// <summary>True when the picked up fuel exceeded the tank's capacity.</summary>
    public bool IsFuelLost { get; init; }

    public int ScorePacks { get; init; }

    /// <summary>The crate that was won, or null.</summary>
    public UserChestSlots.ChestPrize? Prize { get; init; }

    public int LocalTechPoints { get; init; }

    public int LocalTechPointsPremium { get; init; }

    public int GlobalTechPoints { get; init; }

    public int GlobalTechPointsPremium { get; init; }

    /// <summary>Silver for the battle and its pickups.</summary>
    public int GetSilver(bool hasVip) => hasVip ? SoftCurrencyPremium + SoftPacksPremium : SoftCurrency + SoftPacks;

    /// <summary>Tech points for the tank that was used.</summary>
    public int GetTechPoints(bool hasVip) => hasVip ? LocalTechPointsPremium : LocalTechPoints;
}
