using Duskroll.Crates;

namespace Duskroll.Battle.Net;

/// What the local player gets for a battle, and what a VIP gets or would get.
public sealed record EndGameReward
{
    public int SoftCurrency { get; init; }

    public int SoftCurrencyPremium { get; init; }

    public int HardCurrency { get; init; }

    public int SoftPacks { get; init; }

    public int SoftPacksPremium { get; init; }

    public int HardPacks { get; init; }

    public int GasPacks { get; init; }

    public int ScorePacks { get; init; }

    /// The chest that was won, if any.
    public UserChestSlots.ChestPrize? Prize { get; init; }

    public int LocalTechPoints { get; init; }

    public int LocalTechPointsPremium { get; init; }

    public int GlobalTechPoints { get; init; }

    public int GlobalTechPointsPremium { get; init; }
}
