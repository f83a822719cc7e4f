/*
 * Holds the limits, prices, rewards and referenced ids of one tournament as plain data.
 */
namespace Duskroll.Players.Records;

/// <summary>Configuration of a tournament.</summary>
public sealed class Tournament
{
    public int tier, entryPrice, rewardSoft, rewardCards, minRewardSoft, minRewardCards, freeEntryInterval, winsNeeded;
    public int minWins, maxLoses;
    public UniqueId requirement, medal;
}
