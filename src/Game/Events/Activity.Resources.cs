using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Events;

// The weekend's rewards.
public sealed partial class Activity
{
    public Metagame.ResourcesActivityData? resourcesActivity;
    public LocalizationKey? resourcesActivityTitle, resourcesActivityDesc;

    /// What this week doubles, or none in a week of fixed rewards.
    public string? ResourceActivityRewardType()
    {
        var week = App.UserProfile?.ResourcesActivityWeek ?? 0;
        return resourcesActivity is { doubleRewards: { Count: > 0 } rewards } activity && activity.doubleWeek == week % 2
            ? rewards[Math.Max(0, (week - 1) / 2) % rewards.Count]
            : null;
    }
}
