/*
 * Reports crates, power-ups, battle packs, the fortune tower and the lucky draw. Besides the main
 * event, gains and costs go to CurrencyVariation, with costs as negative amounts, and purchases go
 * to SendBuyEvent. Balances are read from the profile at the time of the call, so the caller's
 * timing decides whether they include the change. CardsOf, StandingOf and ClimbOf build values
 * that several events share. Tower and lucky draw events go to Track, and some of them to the
 * services as well.
 */
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.Tracking;

// Events about crates, battle packs, the tower and the lucky draw.
public static partial class Analytics
{
    public static void StartedOpeningChest(ChestData chest)
    {
        Report("StartUnlockingChest", ("Chest", chest.Name));
        // A tutorial crate sends this in addition to the regular event, limited by ReportOnce.
        if (chest.Tutorial)
            ReportOnce("TutorialStartUnlockingChest");
    }

    /// <summary>
    /// The crate may be null; its name is then reported as null and the tutorial event is left out.
    /// </summary>
    public static void OpenChest(ChestData? chest, float timeLeftSec, ChestRewards rewards)
    {
        if (App.UserProfile is not { } profile)
            return;
        // Soft and hard currency are reported apart from the main event, which repeats only the
        // amounts gained.
        CurrencyVariation(Store.Currency.Soft, "ChestReward", rewards.softCurrency, profile.SoftCurrency);
        CurrencyVariation(Store.Currency.Hard, "ChestReward", rewards.hardCurrency, profile.HardCurrency);
        List<(string, object?)> values =
        [
            ("Chest", chest?.Name),
            ("TotalChestsOpened", profile.ChestsReceived),
            ("TimeLeft", timeLeftSec),
            ("AcquiredCards", CardsOf(rewards)),
            ("PlayerCardsNew", CardsOf(profile)),
            ("AcquiredGold", rewards.softCurrency),
            ("AcquiredGems", rewards.hardCurrency),
            .. StandingOf(profile),
        ];
        // Keys for special prizes are added only when there is something to list, so a missing key
        // means that the crate had no such prize.
        if (rewards.specialPrizes is { } prizes)
        {
            // Ids and amounts are joined in the same order and belong together by position: ids
            // 12_40 with amounts 3_5 mean three of 12 and five of 40.
            if (prizes.ammo is { Count: > 0 } ammo)
                values.AddRange(
                    [
                        ("ReceivedAmmoIds", string.Join('_', ammo.Select(a => a.id))),
                        ("ReceivedAmmoAmounts", string.Join('_', ammo.Select(a => a.amount))),
                    ]);
            if (prizes.patternDecal is { Count: > 0 } customs)
                values.Add(("ReceivedPatternDecalIds", string.Join('_', customs)));
            if (prizes.unlimitedEnergy is { Count: > 0 } energy)
                values.Add(("ReceivedEnergyIds", string.Join('_', energy)));
        }
        Report(nameof(OpenChest), [.. values]);
        if (chest is { Tutorial: true })
            ReportOnce("TutorialOpenChest");
    }

    /// <summary>Reports season tokens found in a crate.</summary>
    public static void ChestTokens(ChestRewards rewards)
    {
        // Missing prizes or tokens count as an empty list.
        foreach (var token in rewards.specialPrizes?.tokens ?? [])
        {
            // Only ids known as tank tokens are reported; other tokens in the crate are skipped.
            if (App.TankTokenDatas.Contains(token.id))
                GetIntegralChannelThinkingLogEvent("ChestReceive", token.amount);
        }
    }

    /// <summary>Reports a payment to open a crate early.</summary>
    public static void BuyOpenChest(ChestData chest, float timeLeftSec, int price, bool successful, bool hasAnyUnlocking)
    {
        if (App.UserProfile is not { } profile)
            return;
        // Failed attempts are reported too, told apart by Successful. The price is missing here
        // and follows in the buy event.
        Report(nameof(BuyOpenChest),
        [
            ("Chest", chest.Name),
            ("TotalChestsOpened", profile.ChestsReceived),
            ("TimeLeft", timeLeftSec),
            ("Successful", successful),
            ("HasAnyUnlocking", hasAnyUnlocking),
            .. StandingOf(profile),
        ]);
        // Only a successful payment changes the balance, so a price of 50 is reported as -50 or
        // not at all.
        if (successful)
            CurrencyVariation(Store.Currency.Hard, nameof(BuyOpenChest), -price, profile.HardCurrency);
        // Gets the positive price, after failed attempts as well.
        SendBuyEvent(chest.Name, Store.Currency.Hard, price, successful);
    }

    /// <summary>Reports the weekend's reward for a battle; the argument is the battle's own amount.</summary>
    public static void TrackResourcesActivity(int rewardsNumber) => SendToServices(
        "ResourceActivity",
        ("activity_type", App.ActivityData.ResourceActivityName),
        ("resources_type", App.ActivityData.ResourceActivityRewardName),
        ("resources_count", (long)App.ActivityData.ResourceActivityRewardValue(rewardsNumber)));

    public static void GotNewPowerupShop() => Report(nameof(GotNewPowerupShop));

    public static void BoughtPowerup(string name, int price, string rarity, int tier, int timesBought)
    {
        if (App.UserProfile is not { } profile)
            return;
        Report(
            "BuyPowerup",
            ("Name", name),
            ("Price", price),
            ("TimesBought", timesBought),
            ("Tier", tier),
            ("Rarity", rarity),
            ("PlayerCardsNew", CardsOf(profile)));
        CurrencyVariation(Store.Currency.Soft, "PowerupDirect", -price, profile.SoftCurrency);
        // Success is fixed to true, so call this method only for a completed purchase.
        SendBuyEvent(name, Store.Currency.Soft, price, true);
    }

    public static void BattlePackPointsReceived(int pointsOld, int pointsNew)
    {
        if (BattlePackManager.Instance?.CurrentPack is not { } pack)
            return;
        // The time when the pack became full is added only if there is one. The casts give both
        // branches the same array type, so that the empty one can be spread.
        Report(nameof(BattlePackPointsReceived),
        [
            ("PlayerId", PlayerId), ("PackLevel", pack.Level), ("PackStartedAt", pack.StartedAt), ("PackPointsOld", pointsOld),
            ("PackPointsNew", pointsNew), ("PackIsFull", pack.IsFull),
            .. pack.FullAt is { } fullAt ? [("PackFullAt", (object?)fullAt)] : ((string, object?)[])[],
        ]);
    }

    public static void BattlePackButtonClicked()
    {
        // Without a current pack the click isn't reported.
        if (BattlePackManager.Instance?.CurrentPack is { } pack)
            Report("BattlePackButtonClick", ("PlayerId", PlayerId), ("PackLevel", pack.Level), ("PackFillPercentage", pack.FillPercentage));
    }

    /// <summary>Call it before the pack is replaced and the balances change.</summary>
    public static void BattlePackOpened(BattlePackManager.BattlePack oldPack)
    {
        if (App.UserProfile is not { } profile)
            return;
        // The hard currency received is the prize times the fill level, with the fraction cut off:
        // a level of 0.5 and a prize of 75 give 37. Missing metadata counts as a prize of 0.
        // PackTimeToOpen is the time from the full pack to its opening, and is left out if the
        // pack has no such time.
        Report(nameof(BattlePackOpened),
        [
            ("PlayerId", PlayerId), ("PackLevel", oldPack.Level), ("PackCost", oldPack.CostToOpen),
            ("PackFillPercentage", oldPack.FillPercentage),
            ("PackHardCurrencyReceived", (int)(oldPack.FillPercentage * (oldPack.Metadata?.Prizes.hardCurrency ?? 0))),
            .. oldPack.FullAt is { } fullAt ? [("PackTimeToOpen", (object?)(App.ServerTime - fullAt))] : ((string, object?)[])[],
        ]);
        // Uses the same source name as the gains in OpenBattlePack, so the cost and the yield of a
        // pack can be added up.
        CurrencyVariation(Store.Currency.Hard, "BattlePack", -oldPack.CostToOpen, profile.HardCurrency);
    }

    /// <summary>Call it after the balances have changed.</summary>
    public static void OpenBattlePack(ChestRewards rewards)
    {
        if (App.UserProfile is not { } profile)
            return;
        CurrencyVariation(Store.Currency.Soft, "BattlePack", rewards.softCurrency, profile.SoftCurrency);
        CurrencyVariation(Store.Currency.Hard, "BattlePack", rewards.hardCurrency, profile.HardCurrency);
    }

    public static void SendFortuneEvent_Show() => SendAndTrack("FortuneTowerShow");

    public static void SendFortuneEvent_Start(string type, int cost) => SendAndTrack("FortuneTowerStart", ("Type", type), ("Cost", cost));

    /// <summary>
    /// Goes only to Track, as do the moves between levels and the deaths; the services get the
    /// show, start, abandon and complete events.
    /// </summary>
    public static void SendFortuneEvent_Resurgence(string type, int cost) =>
        Track("FortuneTowerResurgence", ("Type", type), ("Cost", cost));

    public static void SendFortuneEvent_MoveToLevel(FortuneTower fortuneTower) => Track("FortuneTowerMoveTo", ClimbOf(fortuneTower));

    /// <summary>
    /// Adds the cost of this death to the shared values, whose CostGold comes from the tower
    /// itself.
    /// </summary>
    public static void SendFortuneEvent_Death(FortuneTower fortuneTower, int destCost) =>
        Track("FortuneTowerDeath", [.. ClimbOf(fortuneTower), ("DeathCost", destCost)]);

    public static void SendFortuneEvent_Abandon() => SendAndTrack("FortuneTowerAbandon");

    public static void SendFortuneEvent_Complete(FortuneTower fortuneTower, bool isTop)
    {
        var climb = ClimbOf(fortuneTower);
        // Only the services learn of the military token for reaching the top; Track gets the same
        // values for either ending.
        SendToServices("FortuneTowerComplete", isTop ? [.. climb, ("MilitaryTokens", 1.0)] : climb);
        Track("FortuneTowerComplete", climb);
    }

    /// <summary>
    /// Tokens are added only when there are more than zero.
    /// </summary>
    public static void SendLuckDraw(string type, int count, int militaryTokens, int cost)
    {
        (string, object?)[] tokens = militaryTokens > 0 ? [("MilitaryTokens", (double)militaryTokens)] : [];
        // The services get the number of draws as a double named Count, while Track gets it as an
        // integer named DrawCount, together with the cost.
        SendToServices("LuckDraw", [("Type", type), ("Count", (double)count), .. tokens]);
        Track("LuckDraw", [("Type", type), ("DrawCount", count), .. tokens, ("Cost", cost)]);
    }

    /// <summary>
    /// Builds text such as Repair_3-Shield_1. Cards that the game data doesn't contain are left out
    /// before their names are looked up, and a missing list gives empty text.
    /// </summary>
    internal static string CardsOf(ChestRewards rewards) =>
        string.Join('-', (rewards.cards ?? []).Where(card => GameData.Current.Cards.Contains(card.Key))
            .Select(card => $"{GameData.Current.Cards[card.Key].Name}_{card.Value.amount}"));

    /// <summary>
    /// Lists the whole inventory of power-up cards in the same format, so both texts can be read
    /// alike.
    /// </summary>
    internal static string CardsOf(LocalProfile profile) =>
        string.Join(
            '-', profile.Inventory.OfType<PowerUpCardData.Item>().Select(card => $"{card.Data.Name}_{profile.Inventory.GetAmount(card)}"));

    private static (string Key, object? Value)[] StandingOf(LocalProfile profile) =>
        [("PlayerLeague", profile.League.UniqueId), ("RankingPoints", profile.Stats.Score), ("PlayerLevel", profile.PlayerLevel.Level)];

    /// <summary>
    /// Empty without a profile, so events that don't require one can still be sent.
    /// </summary>
    private static string PlayerId => App.UserProfile?.PublicId.ToString() ?? "";

    /// <summary>
    /// The level is sent as text, and both counters are converted to double.
    /// </summary>
    private static (string Key, object? Value)[] ClimbOf(FortuneTower tower) =>
        [("TowerLevel", $"{tower.level}"), ("DeathCount", (double)tower.deathCount), ("CostGold", (double)tower.currentCostGold)];

    /// <summary>
    /// Sends the same name and values to both receivers; use it when they need no different
    /// parameters.
    /// </summary>
    private static void SendAndTrack(string name, params (string Key, object? Value)[] parameters)
    {
        SendToServices(name, parameters);
        Track(name, parameters);
    }
}
