using Duskroll.Core.Clocks;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Events;

/// <summary>The timed activities that the server's configuration runs, and whether each runs now for this player. An activity
/// runs strictly between its dates; the instants themselves do not count.</summary>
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

    /// <summary>What seven days bring. Of the full week the calendar itself doesn't tell.</summary>
    public Metagame.NewCheckIn? newCheckInRewards;

    /// <summary>For whom it answers, unless that is the signed-in player.</summary>
    private IParticipant? _participant;

    /// <summary>How long it goes on after its end: a question from before may come later.</summary>
    private TimeSpan _grace;

    private IParticipant? Participant => _participant ?? App.UserProfile;

    private DateTime Now => _participant?.Now ?? App.ServerTime;

    public bool IsChristmasActivity => IsOn(christmasActivity);

    /// <summary>Whether the game's makers have news for the players.</summary>
    public bool IsNoticeAvailable => noticeActivity is { messages.Count: > 0 } && IsOn(noticeActivity);

    public bool IsNewPlayerScoreActivity => IsOn(newPlayerScoreActivity);

    public bool IsChristmasSnowActivity => IsOn(christmasSnowActivity);

    public bool IsTechPointsPackActivity => IsOn(techPointsPackActivity);

    public DateTime ChristmasActivityEndTime => EndOf(christmasActivity);

    public DateTime TechPointsPackActivityEndTime => EndOf(techPointsPackActivity);

    public bool IsMultiPacksActivityAvailable => multiPacksActivity.IsAvailable;

    public bool IsPointsStoreAvailable => pointsStore.IsAvailable;

    /// <summary>What the first payment brings: the tank, or for who has it already something else.</summary>
    public Email.Annex? GetFirstIapReward() =>
        newFirstIapRewardsTank?.duroz.FirstOrDefault() is { } id && GameData.Current.Tanks.Get(id) is { } tank
            && App.UserProfile?.HasTank(tank) == true
            ? newFirstIapRewards
            : newFirstIapRewardsTank;

    /// <summary>A date that cannot be read stands for now, which closes the activity.</summary>
    public static DateTime StringToUTCDate(string? text) => ServerDate.Parse(text) ?? App.ServerTime;

    public static bool isActivityTime(Metagame.ActivityData? activity) => IsActivityTime(activity, App.ServerTime);

    public static bool IsActivityTime(Metagame.ActivityData? activity, DateTime now) =>
        activity != null && IsBetween(activity.startDate, activity.endDate, now);

    /// <summary>The same activities, as they are for somebody else.</summary>
    public Activity For(IParticipant participant, TimeSpan grace = default)
    {
        var own = (Activity)MemberwiseClone();
        (own._participant, own._grace) = (participant, grace);
        return own;
    }

    /// <summary>Whether the player's kind of payer takes part. It is decided once for each start of an activity and then kept in
    /// the player's logs, so that a first payment during the activity changes nothing.</summary>
    public bool CheckActivityByPayerType(string? startDate, string? payerType, ActivityLogType logType)
    {
        if (Participant is not { ActivityLogs.activityLogs: { } logs } participant)
            return false;
        if (!logs.TryGetValue(_logTypes[(int)logType], out var log) || log == null)
            logs[_logTypes[(int)logType]] = log = [];
        // The profile asks in every frame, so this takes no memory.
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

    /// <summary>The configuration of a merit track; the dated one only within its dates.</summary>
    public Metagame.MilitaryMerit? GetMilitaryMerit(int category) => category switch
    {
        MilitaryMeritCategory_0 => militaryMerit?.Find(m => m.category == category),
        MilitaryMeritCategory_1 => militaryMerit?.Find(m =>
            m.category == category && m.config?.StartDate <= Now && Now < m.config.EndDate),
        _ => null,
    };

    /// <summary>When the next season's order begins, if none runs.</summary>
    public DateTime? NextSeason =>
        militaryMerit?.Find(static m => m.category == MilitaryMeritCategory_1)?.config is { enabled: true } season && season.StartDate > Now
            ? season.StartDate
            : null;

    /// <summary>A date that can't be read is never passed.</summary>
    private static bool IsBetween(string? start, string? end, DateTime now) => ServerDate.Parse(start) < now && now < ServerDate.Parse(end);

    private bool IsOn(Metagame.ActivityData? activity) => activity != null && IsOn(activity.startDate, activity.endDate);

    private bool IsOn(string? start, string? end) => ServerDate.Parse(start) < Now && Now - _grace < ServerDate.Parse(end);

    private DateTime EndOf(Metagame.ActivityData? activity) => DateOr(activity?.endDate);

    private DateTime DateOr(string? text) => ServerDate.Parse(text) ?? Now;
}
