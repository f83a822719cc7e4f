using Duskroll.Career;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Crates;

/// <summary>A limited event: its own missions earn points for a store.</summary>
public sealed partial class PointsStoreActivity : Metagame.ActivityData
{
    /// <summary>The default until the server's configuration arrives.</summary>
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

    /// <summary>True while the event runs and the player has reached its level.</summary>
    public bool IsAvailable => Enable && App.UserProfile is { } player && (UnlockedLevel == null || player.PlayerLevel >= UnlockedLevel)
        && Activity.isActivityTime(this);
}
