using Duskroll.Crates;

namespace Duskroll.Battle.Net;

/// <summary>What the local player gets for a battle, and what a VIP gets or would get.</summary>
public sealed record EndGameReward
{
    public int SoftCurrency { get; init; }

    public int SoftCurrencyPremium { get; init; }

    public int HardCurrency { get; init; }

    public int SoftPacks { get; init; }

    public int SoftPacksPremium { get; init; }

    public int HardPacks { get; init; }

    public int GasPacks { get; init; }

    /// <summary>The tank had no room for all the fuel that was picked up.</summary>
    public bool IsFuelLost { get; init; }

    public int ScorePacks { get; init; }

    /// <summary>The chest that was won, if any.</summary>
    public UserChestSlots.ChestPrize? Prize { get; init; }

    public int LocalTechPoints { get; init; }

    public int LocalTechPointsPremium { get; init; }

    public int GlobalTechPoints { get; init; }

    public int GlobalTechPointsPremium { get; init; }

    /// <summary>All silver: for the battle and for what was picked up.</summary>
    public int GetSilver(bool hasVip) => hasVip ? SoftCurrencyPremium + SoftPacksPremium : SoftCurrency + SoftPacks;

    /// <summary>For the tank that was driven.</summary>
    public int GetTechPoints(bool hasVip) => hasVip ? LocalTechPointsPremium : LocalTechPoints;
}
