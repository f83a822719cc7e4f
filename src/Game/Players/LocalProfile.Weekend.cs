using Duskroll.Engine.Storage;
using Duskroll.Players.Records;

namespace Duskroll.Players;

// The weekend activity's reward for a battle, which is collected at home. It is stored on the device, in case the game is closed before.
public sealed partial class LocalProfile
{
    /// <summary>Pending reward of the weekend activity, shown on the next screen.</summary>
    public Email.Annex? WeekendActivityReward { get; set => Change(ref field, value); }

    /// <summary>The regular reward of the same battle.</summary>
    public Email.Annex? WeekendActivityBattleReward { get; set => Change(ref field, value); }

    private static Preferences Kept => Host.Current.Get<Preferences>();

    private string WeekendKey => $"WeekendActivityReward_{PublicId}";

    public void SaveWeekendReward(Email.Annex reward, Email.Annex battle, int number)
    {
        (WeekendActivityReward, WeekendActivityBattleReward, RewardsNumber) = (reward, battle, number);
        var waiting = new WaitingWeekend { battles = Stats.Battles, reward = reward, battle = battle, number = number };
        Kept.Set(WeekendKey, Json.Text(waiting));
    }

    public void ClearWeekendReward()
    {
        (WeekendActivityReward, WeekendActivityBattleReward) = (null, null);
        Kept.Set(WeekendKey, "");
    }

    /// <summary>Restores the pending reward. It is valid until the player fights again, on any device.</summary>
    private void FindWeekendReward()
    {
        // The text is empty once the reward was collected.
        if (Kept.GetText(WeekendKey) is { Length: > 0 } text
            && Json.Read<WaitingWeekend>(text) is { reward: { } reward, battle: { } battle } kept && kept.battles == Stats.Battles)
            (WeekendActivityReward, WeekendActivityBattleReward, RewardsNumber) = (reward, battle, kept.number);
    }

    private sealed class WaitingWeekend
    {
        public int battles, number;
        public Email.Annex? reward, battle;
    }
}
