using Duskroll.Battle.Net;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Battle.Entry;

/// <summary>Additional reward for the best players of a battle at weekends; it is handed over at home.</summary>
internal static class WeekendReward
{
    /// <summary>Saves the reward if the player's place is good enough.</summary>
    public static void SaveIfEarned(LocalProfile player, EndGameReward reward, int score, int place, bool isTeams)
    {
        var activity = App.ActivityData;
        if (player.Stats.Battles < Activity.BattlesBeforeWeekends || !activity.IsResourceActivity
            || activity.resourcesActivity?.conditions is not { } best || place >= (isTeams ? best.group : best.single))
            return;
        var battle = new Email.Annex
        {
            softCurrency = reward.GetSilver(player.HasVip), score = score, localTechTreePoints = reward.GetTechPoints(player.HasVip),
        };
        var kind = activity.ResourceActivityRewardType();
        var value = kind switch
        {
            "softCurrency" => battle.softCurrency,
            "score" => battle.score,
            "localTechTreePoints" => battle.localTechTreePoints,
            _ => 0,
        };
        // A score reward multiplies the battle's score, so a battle without score brings none.
        if (kind != "score" || value != 0)
            player.SaveWeekendReward(activity.ResourceActivityReward(value), battle, value);
    }
}
