using Duskroll.Career;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Crates;

/// <summary>Missions of its own that pay points, and what these buy, for a time.</summary>
public sealed partial class PointsStoreActivity : Metagame.ActivityData
{
    /// <summary>Before a server tells of it.</summary>
    public PointsStoreActivity()
    {
    }

    public PointsStoreActivity(Metagame.PointsStore record, PlayerLevelData? unlockedLevel)
    {
        (startDate, endDate) = (record.startDate, record.endDate);
        Enable = record.enable;
        LuckDrawExtraRewards = record.luckDrawExtraRewards;
        RewardStore = record.rewardStore;
        UnlockedLevel = unlockedLevel;
    }

    public bool Enable { get; set; }

    public PlayerLevelData? UnlockedLevel { get; }

    [Unused]
    public List<Metagame.AccRechargeActivityContent>? LuckDrawExtraRewards { get; }

    [Unused]
    public Dictionary<string, Metagame.PointsStoreRewardItem>? RewardStore { get; }

    [Unused]
    public DateTime StartDate => Activity.StringToUTCDate(startDate);

    [Unused]
    public DateTime EndDate => Activity.StringToUTCDate(endDate);

    /// <summary>Whether it runs, and the player has reached its level.</summary>
    public bool IsAvailable => Enable && App.UserProfile is { } player && (UnlockedLevel == null || player.PlayerLevel >= UnlockedLevel)
        && Activity.isActivityTime(this);
}
