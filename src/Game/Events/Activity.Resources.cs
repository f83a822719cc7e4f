using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Events;

// The weekend's rewards. Weeks are those that the server counts for the player.
public sealed partial class Activity
{
    /// <summary>Weekends are for who has fought so often.</summary>
    public const int BattlesBeforeWeekends = 7;

    public LocalizationKey? resourcesActivityTitle = Texts.WeekendTitle, resourcesActivityDesc = Texts.WeekendNote;

    /// <summary>Whether battles earn it today.</summary>
    public bool IsResourceActivity => resourcesActivity?.activeIsoWeekDays?.Contains(TodayOfWeek) == true;

    /// <summary>From Monday, 1, to Sunday, 7.</summary>
    public static int TodayOfWeek => App.ServerTime.DayOfWeek == DayOfWeek.Sunday ? 7 : (int)App.ServerTime.DayOfWeek;

    public string ResourceActivityName => IsFixedWeek ? "fixed" : "double";

    public string ResourceActivityRewardName => ResourceActivityReward(1) switch
    {
        { softCurrency: > 0 } => "softCurrency",
        { hardCurrency: > 0 } => "hardCurrency",
        { score: > 0 } => "score",
        { localTechTreePoints: > 0 } => "localTechTreePoints",
        { techTreePoints: > 0 } => "techTreePoints",
        _ => "",
    };

    /// <summary>The server's count: it turns all weekly lists, whatever the date.</summary>
    [Unused]
    public int GetWeekOfYear(DateTime date) => Week;

    private int Week => Participant?.Week ?? 0;

    private bool IsFixedWeek => resourcesActivity != null && GetFixedReward(resourcesActivity, Week) != null;

    /// <summary>What a week doubles, or none in a week of fixed rewards.</summary>
    public static string? GetDoubledKind(Metagame.ResourcesActivityData activity, int week) =>
        activity.doubleRewards is { Count: > 0 } kinds && activity.doubleWeek == week % 2
            ? kinds[Math.Max(0, (week - 1) / 2) % kinds.Count]
            : null;

    /// <summary>A week's own bundle, or none in a week that doubles.</summary>
    public static Email.Annex? GetFixedReward(Metagame.ResourcesActivityData activity, int week) =>
        activity.fixedRewards is { Count: > 0 } bundles && activity.fixedWeek == week % 2 ? bundles[week / 2 % bundles.Count] : null;

    /// <summary>What of a battle's pay is of the kind that a week doubles; nothing else is.</summary>
    public static Email.Annex PickKind(string? kind, Email.Annex battle) => new()
    {
        softCurrency = kind == "softCurrency" ? battle.softCurrency : 0,
        score = kind == "score" ? battle.score : 0,
        localTechTreePoints = kind == "localTechTreePoints" ? battle.localTechTreePoints : 0,
    };

    /// <summary>What this week doubles, or none in a week of fixed rewards.</summary>
    public string? ResourceActivityRewardType() => resourcesActivity == null ? null : GetDoubledKind(resourcesActivity, Week);

    /// <summary>The week's own bundle, or once more what a battle brought of the kind that is doubled.</summary>
    public Email.Annex ResourceActivityReward(int rewardValue) =>
        (resourcesActivity == null ? null : GetFixedReward(resourcesActivity, Week))
        ?? PickKind(
            ResourceActivityRewardType(), new() { softCurrency = rewardValue, score = rewardValue, localTechTreePoints = rewardValue });

    public int ResourceActivityRewardValue(int rewardValue)
    {
        var reward = ResourceActivityReward(rewardValue);
        int[] amounts = [reward.softCurrency, reward.hardCurrency, reward.score, reward.localTechTreePoints];
        return Array.Find(amounts, amount => amount > 0) is > 0 and var amount ? amount : Math.Max(0, reward.techTreePoints);
    }
}
