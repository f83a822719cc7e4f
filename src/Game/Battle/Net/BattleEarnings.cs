/*
 * Turns the counters of one finished battle into changes of the player's balances, statistics and
 * battle pack points. The methods keep no state of their own and add to the profile on each call,
 * so each may run only once per battle. CreditResult has to come before CreditPacks, because it
 * compares the fuel level from before the pickups with the tank's limit.
 */
using Duskroll.Battle.Sim;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Tracking;

namespace Duskroll.Battle.Net;

/// <summary>Credits what a battle earned to the local profile at once; the account server's next profile corrects it.</summary>
internal sealed class BattleEarnings(LocalProfile user, BattleStats battle, bool victory)
{
    private int Fuel => battle.GetCollected(ItemType.GasItem) * user.League.RewardDropGas;

    /// <summary>Credits the pay for winning or losing, and returns its silver. Players who came last too often today earn
    /// nothing.</summary>
    public int CreditResult(UserChestSlots.ChestPrize? prize, bool isLastRank, IGameHud hud)
    {
        // Both variants are needed whatever the player's status, since the results get the plain
        // and the VIP amounts side by side, while only one of them is credited below.
        var (plain, vip) = (PayOf(1), PayOf(user.Data.BattleRewardMultiplier));
        // The limit itself still pays: with a limit of 3, a count of 3 earns the normal amount and
        // 4 earns nothing. Pickups aren't affected, as CreditPacks doesn't look at this.
        if (isLastRank && user.NegativeBattleTimes > App.ActivityData.negativeBattleTimes)
        {
            (plain, vip) = (default, default);
            user.IsNegativeBattle = true;
        }
        // IsFuelLost must see Energy without the battle's fuel. With 75 of 100 and 20 collected,
        // 95 fits; after CreditPacks the same 20 would be counted twice, giving 115 and a false
        // loss.
        var reward = new EndGameReward
        {
            SoftCurrency = plain.SoftCurrency,
            SoftCurrencyPremium = vip.SoftCurrency,
            SoftPacks = battle.GetCollected(ItemType.SoftCurrencyItem),
            HardPacks = battle.GetCollected(ItemType.HardCurrencyItem),
            GasPacks = battle.GetCollected(ItemType.GasItem),
            IsFuelLost = user.Energy + Fuel > user.UserMaxEnergy,
            ScorePacks = battle.GetCollected(ItemType.ScoreItem),
            Prize = prize,
            LocalTechPoints = plain.TechPoints,
            LocalTechPointsPremium = vip.TechPoints,
            GlobalTechPoints = plain.GlobalTechPoints,
            GlobalTechPointsPremium = vip.GlobalTechPoints,
        };
        // Silver and global points go to the player, the other tech points to the equipped tank.
        var (earnedSoft, earnedPoints, earnedGlobal) = user.HasVip ? vip : plain;
        user.SoftCurrency += earnedSoft;
        user.TechPoints += earnedGlobal;
        if (user.EquippedTank is { } tank)
            tank.TechPoints += earnedPoints;
        Analytics.CurrencyVariation(Store.Currency.TechPoints, "BattleReward", earnedPoints + earnedGlobal, user.TotalTechPoints);
        Analytics.CurrencyVariation(Store.Currency.Soft, "BattleReward", earnedSoft, user.SoftCurrency);
        hud.SetEndGameReward(reward);
        return earnedSoft;

        BattlePay PayOf(float multiplier) => BattlePay.Of(user.League, victory, multiplier, user.Data.GlobalTechPointsRewardMultiplier);
    }

    /// <summary>Credits the currency and fuel that were picked up.</summary>
    public void CreditPacks()
    {
        var league = user.League;
        var multiplier = user.HasVip ? user.Data.BattleRewardMultiplier : 1;
        // Rounded once over the whole sum, with halves going to the even number: 3 pickups of 5
        // silver at 1.5 make 22.5, credited as 22. The VIP multiplier doesn't apply to hard
        // currency or fuel.
        var soft = BattlePay.OfPickups(league, battle.GetCollected(ItemType.SoftCurrencyItem), multiplier);
        var hard = battle.GetCollected(ItemType.HardCurrencyItem) * league.RewardDropHard;
        user.SoftCurrency += soft;
        user.HardCurrency += hard;
        user.Energy += Fuel;
        if (soft > 0)
            Analytics.CurrencyVariation(Store.Currency.Soft, "BattleLoot", soft, user.SoftCurrency);
        if (hard > 0)
            Analytics.CurrencyVariation(Store.Currency.Hard, "BattleLoot", hard, user.HardCurrency);
    }

    /// <summary>Adds the battle to the player's lifetime statistics.</summary>
    public void Count()
    {
        var stats = user.Stats;
        // The copy keeps any statistic that isn't listed here.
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

    public void FillBattlePack()
    {
        if (App.BattlePackManager is not { HasLoaded: true } manager)
            return;
        var pack = manager.CurrentPack;
        // A full pack gets -1, which keeps it apart from a battle with a score of 0.
        manager.PointsDiff = pack.IsFull ? -1 : battle.Score;
        // Only the reported total is capped: 80 points plus a score of 50 in a pack of 100 are
        // reported as 100, while PointsDiff stays 50.
        Analytics.BattlePackPointsReceived(
            pack.PointsAccumulated, Math.Clamp(manager.PointsDiff + pack.PointsAccumulated, 0, pack.PointsToOpen));
    }
}
