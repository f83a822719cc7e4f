using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Tracking;

namespace Duskroll.Battle.Net;

// Credits a battle's rewards, and limits the results of offline battles.
public sealed partial class TankNetworkManager
{
    public const int MaxOfflinePacks = 6;
    public const int MaxOfflineKills = 10;
    public const int MaxOfflineFightScore = 200;

    /// <summary>Clamps the result of an offline battle to what the account server accepts.</summary>
    public static void ClampOfflineBattleResult(BattleProfile profile)
    {
        var stats = profile.Stats;
        var packScore = App.UserProfile?.League.RewardDropScore ?? 0;
        var fightScore = Math.Max(stats.Score, 0) - (Math.Max(stats.GetCollected(ItemType.ScoreItem), 0) * packScore);
        foreach (var kind in stats.CollectedPacks.Keys.ToList())
            stats.CollectedPacks[kind] = Math.Clamp(stats.CollectedPacks[kind], 0, MaxOfflinePacks);
        stats.Deaths = Math.Clamp(stats.Deaths, 0, MaxOfflineKills);
        stats.Kills = Math.Clamp(stats.Kills, 0, MaxOfflineKills);
        stats.Score = Math.Clamp(fightScore, 0, MaxOfflineFightScore) + (stats.GetCollected(ItemType.ScoreItem) * packScore);
    }

    /// <summary>Credits all rewards of a battle; returns the silver for its result, without pickups.</summary>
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
