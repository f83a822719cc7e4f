/*
 * Writes the numbers around the battles, from fuel recharge and crate order to ad rewards and VIP
 * levels, into the game's balance and VIP records. Run calls WriteBalance first, then writes the
 * ads, and only then reports the balance as overridden; WriteSkipDeliveryCosts comes later and
 * therefore reports it again. WriteVipLevels goes through Override, which reports each level
 * itself. Refill changes the crate and card lists in place, and Known turns ids into records.
 */
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Server.Configuration;

// Balance of the metagame: fuel, VIP, crates, ads.
internal sealed partial class Injection
{
    /// <summary>
    /// Doesn't report the balance itself: Run does so once the ads are written too. Required throws
    /// at the first missing value, and what was assigned before it stays.
    /// </summary>
    private void WriteBalance()
    {
        var (balance, game) = (_data.Balance, Game);
        var (user, chests) = (Required(_told.initialUser), Required(_told.chests));
        var (energy, vip, offers) = (Required(game.maxEnergy), Required(game.vipInfo), Required(game.offers));
        var reward = Required(user.tutorialRewards);
        balance.TimePerNextEnergy = TimeSpan.FromSeconds(game.energyRechargeTimeSec);
        balance.TutorialCurrencyRewards = new(reward.soft, reward.hard);
        balance.MaxEnergyNormalPlayer = energy.normalPlayer;
        balance.MaxEnergyPayingPlayer = energy.payingPlayer;
        balance.InstantRespawnCost = game.instantRespawnCost;
        balance.GlobalTechPointsRewardMultiplier = game.globalTechPointsRewardMultiplier;
        balance.TechPointConversionCostInGems = game.techPointConversionCostInGems;
        balance.PayerVipMinDays = vip.payerVipMinDays;
        balance.LoginBonusNoVip = vip.loginBonusNoVip;
        balance.LoginBonusVip = vip.loginBonusVip;
        balance.BattlesForFirstOffer = offers.firstOfferBattles;
        balance.BattlesForSecondAndThirdOffers = Battles(Required(offers.battlesForSecondAndThird));
        balance.BattlesForOtherOffers = Battles(Required(offers.battlesForOthers));
        // The three unlock levels are references to level records, whose own values Run writes
        // later in place.
        balance.PowerUpUnlockLevel = _data.PlayerLevels.Get(game.powerUpUnlockLevel);
        balance.CustomUnlockLevel = _data.PlayerLevels.Get(game.customUnlockLevel);
        balance.AmmoUnlockLevel = _data.PlayerLevels.Get(game.ammoUnlockLevel);
        balance.ChestSlots = user.nChestSlots;
        Refill(balance.ChestsOrder, Known(Required(chests.order), _data.Chests));
        balance.PellixRewardHard = game.pellixRewardHard;
        // The keys are numbers in text form: "3" becomes 3, and text that isn't a whole number
        // throws before the list is touched.
        Refill(balance.ChestCycles, Required(chests.cycle).Select(chest =>
            new UserLocalProfileData.ChestCycle(Number(chest.Key), _data.Chests.Get(chest.Value))));
        Refill(balance.ChestsRigged, Required(chests.rigged).Select(chest =>
            new UserLocalProfileData.ChestRigged(Number(chest.Key), _data.Chests.Get(chest.Value))));
        Refill(balance.TutorialCards, Known(Required(user.powerUps), _data.Cards));
        balance.TutorialChestSoftAmount = user.tutorialChestSoftAmount;
    }

    /// <summary>
    /// Run applies this through Each, which reports nothing, so the balance that holds the ads has
    /// to be reported afterwards.
    /// </summary>
    private static void Write(AdsPlacementData ad, Metagame.Ad told)
    {
        ad.CycleDuration = TimeSpan.FromHours(told.cycleDurationHours);
        ad.CycleLimit = told.cycleLimit;
        ad.CurrencyReward = new(told.softCurrency, told.hardCurrency);
        ad.EnergyReward = new(maxOut: false, told.energy);
        ad.CustomCycleLimit = told.customCycleLimit;
    }

    private void WriteSkipDeliveryCosts()
    {
        _data.Balance.SkipDeliveryCosts = [.. Required(Game.skipDeliveryCostTable).Select(bracket =>
            new Shop.Store.SkipDeliveryCost(TimeSpan.FromSeconds(bracket.time_sec), bracket.cost_seconds))];
        _overridden(_data.Balance);
    }

    /// <summary>VIP levels have no ids and are matched by index, so nothing is changed when the counts differ.</summary>
    private void WriteVipLevels()
    {
        var (levels, vip) = (_data.VipLevels, Required(Game.vipInfo));
        if (levels.Count != vip.numberOfLevels)
        {
            Log.Warning($"VIP levels not applied: the server's configuration has {vip.numberOfLevels}, the game {levels.Count}");
            return;
        }
        var told = Required(vip.vipLevels);
        // The count checked above is numberOfLevels, not the length of the list. With 15 levels
        // announced and 14 listed, the first 14 are written and the missing one throws as "VIP
        // level 15".
        for (var i = 0; i < levels.Count; i++)
            Override(i < told.Count ? told[i] : throw Missing($"VIP level {i + 1}"), levels[i], Write);
    }

    private static void Write(VipLevelData level, Metagame.VipLevelInfo told)
    {
        level.VipLevel = told.vipLevel;
        level.VipPointsNeeded = told.vipPointsNeeded;
        level.BattleRewardMultiplier = told.battleRewardMultiplier;
        level.UpgradeSpeedMultiplier = told.upgradeSpeedMultiplier;
        level.ChestSpeedMultiplier = told.chestSpeedMultiplier;
        level.CustomBonusTime = told.customBonusTime;
        level.EnergyDiscountPerBattle = told.energyDiscountPerBattle;
        level.PackReward = told.packReward;
    }

    private static Utils.Range Battles(Metagame.Offers.Battles told) => Range(told.minBattles, told.maxBattles);

    /// <summary>
    /// Keeps the order of the ids and drops those without a record, since OfType passes over null.
    /// Nothing is logged for them.
    /// </summary>
    private static IEnumerable<T> Known<T>(List<UniqueId> ids, UniquelyIdentifiedList<T> records)
        where T : class, IUniquelyIdentified =>
        ids.Select(records.Get).OfType<T>();

    /// <summary>Replaces a list's contents. An unchanged list isn't touched, since others may be iterating it; the new contents are
    /// evaluated first, so that an invalid value leaves the list as it was.</summary>
    private static void Refill<T>(List<T> list, IEnumerable<T> contents)
    {
        T[] items = [.. contents];
        // Order counts here: the same items in another order are written again.
        if (list.SequenceEqual(items))
            return;
        list.Clear();
        list.AddRange(items);
    }
}
