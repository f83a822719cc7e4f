using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Tracking;

namespace Duskroll.Battle.Net;

// What a battle pays, and what is believed of one that no room server has seen.
public sealed partial class TankNetworkManager
{
    private const int MostOfflinePacks = 6;
    private const int MostOfflineKills = 10;
    private const int MostOfflineFightScore = 200;

    /// <summary>Cuts an offline battle down to what the account server believes.</summary>
    public static void ClampOfflineBattleResult(BattleProfile profile)
    {
        var stats = profile.Stats;
        var packScore = App.UserProfile?.League.RewardDropScore ?? 0;
        var fightScore = Math.Max(stats.Score, 0) - (Math.Max(stats.GetCollected(ItemType.ScoreItem), 0) * packScore);
        foreach (var kind in stats.CollectedPacks.Keys.ToList())
            stats.CollectedPacks[kind] = Math.Clamp(stats.CollectedPacks[kind], 0, MostOfflinePacks);
        stats.Deaths = Math.Clamp(stats.Deaths, 0, MostOfflineKills);
        stats.Kills = Math.Clamp(stats.Kills, 0, MostOfflineKills);
        stats.Score = Math.Clamp(fightScore, 0, MostOfflineFightScore) + (stats.GetCollected(ItemType.ScoreItem) * packScore);
    }

    /// <summary>Answers the soft currency that the result itself brought.</summary>
    public int ApplyBattleRewardLocal(BattleStats battleStats, bool victory, UserChestSlots.ChestPrize? prize, bool isLastRank)
    {
        if (App.UserProfile is not { } user)
            return 0;
        if (user.Stats.Battles == 0)
            Analytics.FinishFirstBattle();
        user.LeagueScore += battleStats.Score;
        var earnings = new BattleEarnings(user, battleStats, victory);
        var reward = earnings.CreditResult(prize, isLastRank, GameHud);
        earnings.CreditPacks();
        earnings.Count();
        App.TankAdvisor?.InjectBattleStats();
        App.PiggyBankManager?.BattleDeposit(App.ServerTime);
        earnings.FillBattlePack();
        return reward;
    }
}
