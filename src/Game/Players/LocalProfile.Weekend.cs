using Duskroll.Engine.Storage;
using Duskroll.Players.Records;

namespace Duskroll.Players;

// What a weekend adds to a battle is handed out at home. Who closes the game before that finds it at his next start.
public sealed partial class LocalProfile
{
    /// <summary>What the weekend activity gives, to be shown with the next screen.</summary>
    public Email.Annex? WeekendActivityReward { get; set => Change(ref field, value); }

    /// <summary>What the battle itself gave that earned it.</summary>
    public Email.Annex? WeekendActivityBattleReward { get; set => Change(ref field, value); }

    private static Preferences Kept => Host.Current.Get<Preferences>();

    private string WeekendKey => $"WeekendActivityReward_{PublicId}";

    public void KeepWeekendReward(Email.Annex reward, Email.Annex battle, int number)
    {
        (WeekendActivityReward, WeekendActivityBattleReward, RewardsNumber) = (reward, battle, number);
        var waiting = new WaitingWeekend { battles = Stats.Battles, reward = reward, battle = battle, number = number };
        Kept.Set(WeekendKey, Json.Text(waiting));
        Kept.Save();
    }

    public void ForgetWeekendReward()
    {
        (WeekendActivityReward, WeekendActivityBattleReward) = (null, null);
        Kept.Set(WeekendKey, "");
        Kept.Save();
    }

    /// <summary>The server gives it until he has fought again, on whatever device.</summary>
    private void FindWeekendReward()
    {
        if (Json.Read<WaitingWeekend>(Kept.GetText(WeekendKey, "{}")) is { reward: { } reward, battle: { } battle } kept
            && kept.battles == Stats.Battles)
            (WeekendActivityReward, WeekendActivityBattleReward, RewardsNumber) = (reward, battle, kept.number);
    }

    private sealed class WaitingWeekend
    {
        public int battles, number;
        public Email.Annex? reward, battle;
    }
}
