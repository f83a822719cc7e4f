using Duskroll.Core.Clocks;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Events;

/// <summary>Limited-time activities from the server's configuration, and whether they run for this player. Both dates are
/// exclusive.</summary>
public sealed partial class Activity : Metagame.TimedActivities
{
    private static readonly string[] _logTypes = Enum.GetNames<ActivityLogType>();

    public const int MilitaryMeritCategory_0 = 0;
    public const int MilitaryMeritCategory_1 = 1;

    public List<Metagame.MilitaryMerit>? militaryMerit;
    public Metagame.LuckDraw? luckDraw;
    public Metagame.FortuneTowerConfig? fortuneTowerConfig;
    public Metagame.FortuneTowerRewards? fortuneTowerRewards;
    public MultiPacksActivityData multiPacksActivity = new();
    public PointsStoreActivity pointsStore = new();

    /// <summary>Rewards for seven days of login. The calendar itself doesn't include the reward for a complete week.</summary>
    public Metagame.NewCheckIn? newCheckInRewards;

    /// <summary>The player for whom the activities are evaluated; null for the local one.</summary>
    private IParticipant? _participant;

    /// <summary>Extra time after an activity's end, for requests that were sent before it.</summary>
    private TimeSpan _grace;

    private IParticipant? Participant => _participant ?? App.UserProfile;

    private DateTime Now => _participant?.Now ?? App.ServerTime;

    public bool IsChristmasActivity => IsOn(christmasActivity);

    /// <summary>True when there are announcements.</summary>
    public bool IsNoticeAvailable => noticeActivity is { messages.Count: > 0 } && IsOn(noticeActivity);

    public bool IsNewPlayerScoreActivity => IsOn(newPlayerScoreActivity);

    public bool IsChristmasSnowActivity => IsOn(christmasSnowActivity);

    public bool IsTechPointsPackActivity => IsOn(techPointsPackActivity);

    public DateTime ChristmasActivityEndTime => EndOf(christmasActivity);

    public DateTime TechPointsPackActivityEndTime => EndOf(techPointsPackActivity);

    public bool IsMultiPacksActivityAvailable => multiPacksActivity.IsAvailable;

    public bool IsPointsStoreAvailable => pointsStore.IsAvailable;

    /// <summary>Reward for the first payment. Players who own its tank get an alternative.</summary>
    public Email.Annex? GetFirstIapReward() =>
        newFirstIapRewardsTank?.duroz.FirstOrDefault() is { } id && GameData.Current.Tanks.Get(id) is { } tank
            && App.UserProfile?.HasTank(tank) == true
            ? newFirstIapRewards
            : newFirstIapRewardsTank;

    /// <summary>Invalid dates become the current time, which closes the activity.</summary>
    public static DateTime StringToUTCDate(string? text) => ServerDate.Parse(text) ?? App.ServerTime;

    public static bool isActivityTime(Metagame.ActivityData? activity) => IsActivityTime(activity, App.ServerTime);

    public static bool IsActivityTime(Metagame.ActivityData? activity, DateTime now) =>
        activity != null && IsBetween(activity.startDate, activity.endDate, now);

    /// <summary>Returns a copy that is evaluated for another player.</summary>
    public Activity For(IParticipant participant, TimeSpan grace = default)
    {
        var own = (Activity)MemberwiseClone();
        (own._participant, own._grace) = (participant, grace);
        return own;
    }

    /// <summary>True when the player's payer type takes part. Decided once per activity and stored in the player's logs, so that a first
    /// payment during the activity changes nothing.</summary>
    public bool CheckActivityByPayerType(string? startDate, string? payerType, ActivityLogType logType)
    {
        if (Participant is not { ActivityLogs.activityLogs: { } logs } participant)
            return false;
        if (!logs.TryGetValue(_logTypes[(int)logType], out var log) || log == null)
            logs[_logTypes[(int)logType]] = log = [];
        // Called in each frame, so it must not allocate.
        foreach (var entry in log)
        {
            if (entry.startAt == startDate)
                return entry.enableByPayer;
        }
        var takesPart = payerType?.ToUpperInvariant() switch
        {
            null or "" or "ALL" => true,
            "PAYER" => participant.Paying,
            "NONPAYER" => !participant.Paying,
            _ => false,
        };
        log.Add(new ActivityLogs.ActivityLogData { startAt = startDate, enableByPayer = takesPart });
        participant.ActivityLogsChanged = true;
        return takesPart;
    }

    /// <summary>Configuration of an order's track, or null; seasonal ones only within their dates.</summary>
    public Metagame.MilitaryMerit? GetMilitaryMerit(int category) => category switch
    {
        MilitaryMeritCategory_0 => militaryMerit?.Find(m => m.category == category),
        MilitaryMeritCategory_1 => militaryMerit?.Find(m =>
            m.category == category && m.config?.StartDate <= Now && Now < m.config.EndDate),
        _ => null,
    };

    /// <summary>Start of the next season, or null when none is scheduled.</summary>
    public DateTime? NextSeason =>
        militaryMerit?.Find(static m => m.category == MilitaryMeritCategory_1)?.config is { enabled: true } season && season.StartDate > Now
            ? season.StartDate
            : null;

    /// <summary>False when a date is invalid.</summary>
    private static bool IsBetween(string? start, string? end, DateTime now) => ServerDate.Parse(start) < now && now < ServerDate.Parse(end);

    private bool IsOn(Metagame.ActivityData? activity) => activity != null && IsOn(activity.startDate, activity.endDate);

    private bool IsOn(string? start, string? end) => ServerDate.Parse(start) < Now && Now - _grace < ServerDate.Parse(end);

    private DateTime EndOf(Metagame.ActivityData? activity) => DateOr(activity?.endDate);

    private DateTime DateOr(string? text) => ServerDate.Parse(text) ?? Now;
}
