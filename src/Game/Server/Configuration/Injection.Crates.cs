/*
 * Overwrites the contents, odds and prices of crates, battle packs, the piggy bank and the card
 * shop. Each method takes one record and its counterpart from the configuration; Override calls it
 * and reports the record afterwards. Nested objects are either merged with what the record holds,
 * as store info is, or built anew, as prizes and shop items are.
 */
using Duskroll.Crates;
using Duskroll.Players.Records;

namespace Duskroll.Server.Configuration;

// Crates, battle packs, the piggy bank and the card shop.
internal sealed partial class Injection
{
    private static void Write(ChestData chest, Metagame.Chest told)
    {
        // Must match a member's name exactly. An unknown rarity throws here, before the crate is
        // changed.
        chest.ChestType = Member<ChestData.Type>(told.rarity);
        chest.BaseStoreInfo = chest.BaseStoreInfo.Merge(Required(told.purchaseInfo));
        chest.HardReward = Range(told.minHardCurrency, told.maxHardCurrency);
        chest.SoftReward = Range(told.minSoftCurrency, told.maxSoftCurrency);
        chest.EnergyReward = Range(told.minEnergy, told.maxEnergy);
        chest.MinRareCards = told.minRareCards;
        chest.MinLegendaryCards = told.minLegendaryCards;
        chest.NCards = told.nCards;
        var special = Required(told.specialPrizes);
        chest.ChanceCustoms = special.chancePatternDecal;
        chest.ChanceEnergy = special.chanceUnlimitedEnergy;
        chest.ChanceAmmo = special.chanceAmmo;
        chest.Tokens = special.tokens;
    }

    private static void Write(BattlePackData pack, Metagame.BattlePack told)
    {
        pack.Level = told.level;
        pack.Cost = told.cost;
        pack.ExpirationTime = told.expirationTime;
        pack.Points = told.points;
        var prizes = Required(told.prizes);
        // All seven prizes must be given. A missing one throws while the new object is being
        // built, so the old prizes stay, though the fields above are already overwritten.
        pack.Prizes = new()
        {
            hardCurrency = Required(prizes.hardCurrency),
            bronzeCrate = Required(prizes.bronzeCrate),
            silverCrate = Required(prizes.silverCrate),
            goldCrate = Required(prizes.goldCrate),
            platinumCrate = Required(prizes.platinumCrate),
            diamondCrate = Required(prizes.diamondCrate),
            unlimitedEnergyTime = Required(prizes.unlimitedEnergyTime),
        };
    }

    private static void Write(PiggyBankData bank, Metagame.PiggyBank told)
    {
        bank.BattleDeposit = told.battleDeposit;
        bank.ExpirationHours = told.expirationHours;
        bank.MaxCapacity = told.maxCapacity;
        bank.MaxPiggyBanksPerUser = told.maxPiggyBanksPerUser;
        bank.MinBuyLoad = told.minBuyLoad;
        bank.MinUserBattlesTillSavingsBegin = told.minUserBattlesTillSavingsBegin;
        bank.UpgradeDeposit = told.upgradeDeposit;
    }

    private static void Write(PowerUpShopData shop, PowerupShopStats told)
    {
        shop.PriceMultiplier = told.priceMultiplier;
        shop.TankTierPriceMultiplier = told.tankTierPriceMultiplier;
        // The list is rebuilt from the pairs, with the key as rarity: a rarity that the
        // configuration lacks is no longer in it.
        shop.Items = [.. Required(told.info).Select(item => new PowerUpShopData.Item
        {
            rarity = item.Key,
            basePrice = item.Value.basePrice,
            buyLimitation = item.Value.buyLimitation,
        })];
    }
}
