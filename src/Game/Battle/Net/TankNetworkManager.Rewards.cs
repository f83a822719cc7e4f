using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Tracking;

namespace Duskroll.Battle.Net;

// What a battle pays, credited at once. The account server has the last word with the next profile.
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
        var reward = RewardResult(user, battleStats, victory, prize, isLastRank);
        RewardPacks(user, battleStats);
        CountBattle(user, battleStats, victory);
        App.TankAdvisor?.InjectBattleStats();
        App.PiggyBankManager?.BattleDeposit(App.ServerTime);
        FillBattlePack(battleStats.Score);
        return reward;
    }

    /// <summary>The pay for winning or losing. Too many last places a day earn nothing.</summary>
    private int RewardResult(LocalProfile user, BattleStats battleStats, bool victory, UserChestSlots.ChestPrize? prize, bool isLastRank)
    {
        var (plain, vip) = (PayOf(1), PayOf(user.Data.BattleRewardMultiplier));
        if (isLastRank && user.NegativeBattleTimes > App.ActivityData.negativeBattleTimes)
        {
            (plain, vip) = (default, default);
            user.IsNegativeBattle = true;
        }
        var reward = new EndGameReward
        {
            SoftCurrency = plain.SoftCurrency,
            SoftCurrencyPremium = vip.SoftCurrency,
            SoftPacks = battleStats.GetCollected(ItemType.SoftCurrencyItem),
            HardPacks = battleStats.GetCollected(ItemType.HardCurrencyItem),
            GasPacks = battleStats.GetCollected(ItemType.GasItem),
            ScorePacks = battleStats.GetCollected(ItemType.ScoreItem),
            Prize = prize,
            LocalTechPoints = plain.TechPoints,
            LocalTechPointsPremium = vip.TechPoints,
            GlobalTechPoints = plain.GlobalTechPoints,
            GlobalTechPointsPremium = vip.GlobalTechPoints,
        };
        var (earnedSoft, earnedPoints, earnedGlobal) = user.HasVip ? vip : plain;
        user.SoftCurrency += earnedSoft;
        user.TechPoints += earnedGlobal;
        if (user.EquippedTank is { } tank)
            tank.TechPoints += earnedPoints;
        Analytics.CurrencyVariation(Store.Currency.TechPoints, "BattleReward", earnedPoints + earnedGlobal, user.TotalTechPoints);
        Analytics.CurrencyVariation(Store.Currency.Soft, "BattleReward", earnedSoft, user.SoftCurrency);
        GameHud.SetEndGameReward(reward);
        return earnedSoft;

        BattlePay PayOf(float multiplier) => BattlePay.Of(user.League, victory, multiplier, user.Data.GlobalTechPointsRewardMultiplier);
    }

    private static void RewardPacks(LocalProfile user, BattleStats battleStats)
    {
        var league = user.League;
        var multiplier = user.HasVip ? user.Data.BattleRewardMultiplier : 1;
        var soft = BattlePay.OfPickups(league, battleStats.GetCollected(ItemType.SoftCurrencyItem), multiplier);
        var hard = battleStats.GetCollected(ItemType.HardCurrencyItem) * league.RewardDropHard;
        user.SoftCurrency += soft;
        user.HardCurrency += hard;
        user.Energy += battleStats.GetCollected(ItemType.GasItem) * league.RewardDropGas;
        if (soft > 0)
            Analytics.CurrencyVariation(Store.Currency.Soft, "BattleLoot", soft, user.SoftCurrency);
        if (hard > 0)
            Analytics.CurrencyVariation(Store.Currency.Hard, "BattleLoot", hard, user.HardCurrency);
    }

    private static void CountBattle(LocalProfile user, BattleStats battle, bool victory)
    {
        var stats = user.Stats;
        user.Stats = stats with
        {
            Battles = stats.Battles + 1,
            Wins = stats.Wins + (victory ? 1 : 0),
            Loses = stats.Loses + (victory ? 0 : 1),
            Kills = stats.Kills + battle.Kills,
            Deaths = stats.Deaths + battle.Deaths,
            ShotsFired = stats.ShotsFired + battle.Shots,
            ShotsHit = stats.ShotsHit + battle.Hits,
            DistanceDriven = stats.DistanceDriven + (int)MathF.Round(battle.DistanceDriven),
            Score = stats.Score + battle.Score,
        };
    }

    private static void FillBattlePack(int score)
    {
        if (App.BattlePackManager is not { HasLoaded: true } manager)
            return;
        var pack = manager.CurrentPack;
        manager.PointsDiff = pack.IsFull ? -1 : score;
        Analytics.BattlePackPointsReceived(
            pack.PointsAccumulated, Math.Clamp(manager.PointsDiff + pack.PointsAccumulated, 0, pack.PointsToOpen));
    }
}
