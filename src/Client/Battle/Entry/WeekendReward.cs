using Duskroll.Battle.Net;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Battle.Entry;

/// <summary>At weekends the best of a battle get something more, which is handed out at home.</summary>
internal static class WeekendReward
{
    /// <summary>Keeps it for the way home, if the player's place is good enough.</summary>
    public static void Keep(LocalProfile player, EndGameReward reward, int score, int place, bool isTeams)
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
        // A battle without score has none to double.
        if (kind != "score" || value != 0)
            player.KeepWeekendReward(activity.ResourceActivityReward(value), battle, value);
    }
}
