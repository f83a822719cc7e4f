using Duskroll.Crates;
using Duskroll.Offers;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Events;

/// The timed activities that the server's configuration runs, and whether each runs now for this player. An activity
/// runs strictly between its dates; the instants themselves do not count.
public sealed partial class Activity
{
    public const int MilitaryMeritCategory_0 = 0;
    public const int MilitaryMeritCategory_1 = 1;

    public List<Metagame.DiscountActivityData>? discountActivity;
    public Metagame.DoubleActivity? doubleActivity;
    public Metagame.ItemDiscountActivity? tankDiscountActivity;
    public Metagame.ItemDiscountActivity? customItemDiscountActivity;
    public Metagame.TankUpgradeDiscountActivity? upgradeDiscountActivity;
    public Metagame.TankUpgradeDiscountActivity? upgradeSoftDiscountActivity;
    public Metagame.TotalRechargeActivity? totalRechargeActivity;
    public List<Metagame.MilitaryMerit>? militaryMerit;
    public int negativeBattleTimes;
    public Metagame.ActivityData? christmasActivity;
    public Metagame.ActivityData? christmasSnowActivity;
    public Metagame.ActivityData? techPointsPackActivity;
    public Metagame.AccRechargeActivity? newPlayerScoreActivity;
    public Email.Annex? newVipRewards;
    public Email.Annex? newFirstIapRewards;
    public Email.Annex? newFirstIapRewardsTank;
    public Email.Annex? inviteReward;
    public int extraBattleRewardMultiple;
    public List<Metagame.NoEoughtResourceRankConfig>? noEoughtResourceRankConfig;
    public bool cdkeyEnabled;
    public Metagame.NoticeActivity? noticeActivity;
    public Metagame.LuckDraw? luckDraw;
    public Metagame.SaleActivity? luckdrawSaleActivity;
    public Metagame.FortuneTowerConfig? fortuneTowerConfig;
    public Metagame.FortuneTowerRewards? fortuneTowerRewards;
    public Metagame.SaleActivity? fortuneTowerSaleActivity;
    public MultiPacksActivityData multiPacksActivity = new();
    public PointsStoreActivity pointsStore = new();

    public bool IsChristmasActivity => isActivityTime(christmasActivity);

    /// Whether the game's makers have news for the players.
    public bool IsNoticeAvailable => noticeActivity is { messages.Count: > 0 } && isActivityTime(noticeActivity);

    public bool IsNewPlayerScoreActivity => isActivityTime(newPlayerScoreActivity);

    /// A date that cannot be read stands for now, which closes the activity.
    public static DateTime StringToUTCDate(string? text) => ServerDate.Parse(text) ?? App.ServerTime;

    public static bool isActivityTime(Metagame.ActivityData? activity) =>
        activity != null && IsBetween(activity.startDate, activity.endDate);

    /// Whether the player's kind of payer takes part. It is decided once for each start of an activity and then kept in
    /// the player's logs, so that a first payment during the activity changes nothing.
    public static bool CheckActivityByPayerType(string? startDate, string? payerType, ActivityLogType logType)
    {
        if (App.UserProfile is not { ActivityLogs.activityLogs: { } logs } profile)
            return false;
        if (!logs.TryGetValue(logType.ToString(), out var log) || log == null)
            logs[logType.ToString()] = log = [];
        if (log.Find(entry => entry.startAt == startDate) is { } decided)
            return decided.enableByPayer;
        var takesPart = payerType?.ToUpperInvariant() switch
        {
            null or "" or "ALL" => true,
            "PAYER" => profile.Paying,
            "NONPAYER" => !profile.Paying,
            _ => false,
        };
        log.Add(new ActivityLogs.ActivityLogData { startAt = startDate, enableByPayer = takesPart });
        profile.ActivityLogsChanged = true;
        return takesPart;
    }

    /// The configuration of a merit track; the dated one only within its dates.
    public Metagame.MilitaryMerit? GetMilitaryMerit(int category) => category switch
    {
        MilitaryMeritCategory_0 => militaryMerit?.Find(m => m.category == category),
        MilitaryMeritCategory_1 => militaryMerit?.Find(m =>
            m.category == category && m.config?.StartDate <= App.ServerTime && App.ServerTime < m.config.EndDate),
        _ => null,
    };

    private static bool IsBetween(string? start, string? end) =>
        App.ServerTime is var now && StringToUTCDate(start) < now && now < StringToUTCDate(end);
}
