/*
 * Works out the extra reward of a weekend activity and stores it in the player's profile. It reads
 * _reward, Score and RankIndex, which must be set before the call.
 */
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Battle.Entry;

// At weekends the best of a battle get something more, which is handed out at home.
public sealed partial class BattleResultsWindow
{
    private const int FirstBattles = 7;

    private bool _isTeams;

    private void KeepWeekendReward()
    {
        var activity = App.ActivityData;
        // RankIndex starts at 0, so a limit of 3 lets in the rows 0, 1 and 2. A player with 6
        // battles gets nothing, one with 7 qualifies.
        if (App.UserProfile is not { Stats.Battles: >= FirstBattles } player || !activity.IsResourceActivity
            || activity.resourcesActivity?.conditions is not { } best
            || RankIndex >= (_isTeams ? best.group : best.single))
            return;
        var (hasVip, reward) = (player.HasVip, _reward);
        var battle = new Email.Annex
        {
            softCurrency = hasVip ? reward.SoftCurrencyPremium + reward.SoftPacksPremium : reward.SoftCurrency + reward.SoftPacks,
            score = Score,
            localTechTreePoints = hasVip ? reward.LocalTechPointsPremium : reward.LocalTechPoints,
        };
        // An unknown type counts as 0, but the three profile values are still written.
        var value = activity.ResourceActivityRewardType() switch
        {
            "softCurrency" => battle.softCurrency,
            "score" => battle.score,
            "localTechTreePoints" => battle.localTechTreePoints,
            _ => 0,
        };
        (player.WeekendActivityReward, player.WeekendActivityBattleReward, player.RewardsNumber) =
            (activity.ResourceActivityReward(value), battle, value);
    }
}
