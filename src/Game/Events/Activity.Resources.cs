using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Events;

// The weekend's rewards. Weeks are those that the server counts for the player.
public sealed partial class Activity
{
    public Metagame.ResourcesActivityData? resourcesActivity;
    public LocalizationKey? resourcesActivityTitle, resourcesActivityDesc;

    /// Whether battles earn it today.
    public bool IsResourceActivity => resourcesActivity?.activeIsoWeekDays?.Contains(TodayOfWeek) == true;

    /// From Monday, 1, to Sunday, 7.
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

    private static int Week => App.UserProfile?.ResourcesActivityWeek ?? 0;

    private bool IsFixedWeek => resourcesActivity is { fixedRewards.Count: > 0 } activity && activity.fixedWeek == Week % 2;

    /// What this week doubles, or none in a week of fixed rewards.
    public string? ResourceActivityRewardType() =>
        resourcesActivity is { doubleRewards: { Count: > 0 } rewards } activity && activity.doubleWeek == Week % 2
            ? rewards[Math.Max(0, (Week - 1) / 2) % rewards.Count]
            : null;

    /// The week's own bundle, or once more what a battle brought of the kind that is doubled.
    public Email.Annex ResourceActivityReward(int rewardValue)
    {
        if (IsFixedWeek)
            return resourcesActivity!.fixedRewards![Week / 2 % resourcesActivity.fixedRewards.Count];
        var type = ResourceActivityRewardType();
        return new()
        {
            softCurrency = type == "softCurrency" ? rewardValue : 0,
            score = type == "score" ? rewardValue : 0,
            localTechTreePoints = type == "localTechTreePoints" ? rewardValue : 0,
        };
    }

    public int ResourceActivityRewardValue(int rewardValue)
    {
        var reward = ResourceActivityReward(rewardValue);
        int[] amounts = [reward.softCurrency, reward.hardCurrency, reward.score, reward.localTechTreePoints];
        return Array.Find(amounts, amount => amount > 0) is > 0 and var amount ? amount : Math.Max(0, reward.techTreePoints);
    }
}
