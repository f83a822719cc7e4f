using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Events;

// Weekend rewards. Weeks are counted by the server for each player.
public sealed partial class Activity
{
    /// <summary>Battles before a player takes part.</summary>
    public const int BattlesBeforeWeekends = 7;

    public LocalizationKey? resourcesActivityTitle = Texts.WeekendTitle, resourcesActivityDesc = Texts.WeekendNote;

    /// <summary>True when battles earn the weekend's reward today.</summary>
    public bool IsResourceActivity => resourcesActivity?.activeIsoWeekDays?.Contains(TodayOfWeek) == true;

    /// <summary>ISO weekday, from 1 for Monday to 7.</summary>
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

    /// <summary>The server's week count, regardless of the date.</summary>
    [Unused]
    public int GetWeekOfYear(DateTime date) => Week;

    private int Week => Participant?.Week ?? 0;

    private bool IsFixedWeek => resourcesActivity != null && GetFixedReward(resourcesActivity, Week) != null;

    /// <summary>The resource doubled in a week, or null in a week with a fixed reward.</summary>
    public static string? GetDoubledKind(Metagame.ResourcesActivityData activity, int week) =>
        activity.doubleRewards is { Count: > 0 } kinds && activity.doubleWeek == week % 2
            ? kinds[Math.Max(0, (week - 1) / 2) % kinds.Count]
            : null;

    /// <summary>The fixed reward of a week, or null in a week that doubles a resource.</summary>
    public static Email.Annex? GetFixedReward(Metagame.ResourcesActivityData activity, int week) =>
        activity.fixedRewards is { Count: > 0 } bundles && activity.fixedWeek == week % 2 ? bundles[week / 2 % bundles.Count] : null;

    /// <summary>The part of a battle's rewards that is doubled.</summary>
    public static Email.Annex PickKind(string? kind, Email.Annex battle) => new()
    {
        softCurrency = kind == "softCurrency" ? battle.softCurrency : 0,
        score = kind == "score" ? battle.score : 0,
        localTechTreePoints = kind == "localTechTreePoints" ? battle.localTechTreePoints : 0,
    };

    /// <summary>The resource doubled this week, or null in a week with a fixed reward.</summary>
    public string? ResourceActivityRewardType() => resourcesActivity == null ? null : GetDoubledKind(resourcesActivity, Week);

    /// <summary>This week's fixed reward, or the doubled resource with the given amount.</summary>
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
