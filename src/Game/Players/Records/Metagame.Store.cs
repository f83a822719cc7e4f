/*
 * Describes what the shop sells and on what terms. Store is the root: it has one dictionary per
 * kind of item, and priced kinds refer to the shared PurchaseInfo. A Pack names its contents by id
 * and amount, and may carry PackCustomConditions that limit which players it suits. The classes
 * only hold values, so prices, dates, limits and conditions take effect through the code that
 * reads them.
 */
using Duskroll.Shop;

namespace Duskroll.Players.Records;

public sealed partial class Metagame
{
    public sealed class Store
    {
        public Dictionary<UniqueId, Tank>? tank;
        public Dictionary<UniqueId, Pack>? pack;
        /// <summary>
        /// Patterns and decals share the type Custom but live in separate dictionaries, so a lookup
        /// must know which kind it wants.
        /// </summary>
        public Dictionary<UniqueId, Custom>? pattern, decal;
        public Dictionary<UniqueId, Chest>? chest;
        public Dictionary<UniqueId, Coupon>? iapCoupon;
        public Dictionary<UniqueId, HcVipReward>? hcVipReward;
        public Dictionary<UniqueId, Ammo>? ammo;
        public Dictionary<UniqueId, TokenConfig>? token;
        public PiggyBank? piggyBank;
    }

    public sealed class PurchaseInfo
    {
        /// <summary>
        /// Nullable, so a missing price differs from a price of 0. Treating null as 0 would make an
        /// item look free in that currency.
        /// </summary>
        public int? hard, soft, techPoints;
        public bool? freeIap;
        public float? tankTierPriceMultiplier;
        public int? deliverTime;
        public string? iap;
        public TokenCost? token;

        public sealed class TokenCost
        {
            public UniqueId comId, id;
            public int num;
        }
    }

    public sealed class Tank
    {
        public int tier;
        public float turnForce, force, forwardFriction, rotationFriction, roundsPerMinute, turretSpeed;
        public int totalEnergy, baseDamage;
        public float frontArmorMultiplier, sideArmorMultiplier, rearArmorMultiplier;
        public PurchaseInfo? purchaseInfo;
        public Upgrades? upgrades;
        public List<TechTreeNode>? techTree;
        public UniqueId rankUnlocked;
        public List<UniqueId>? medalsRequirements;
        public bool requiresPremium, requiresMilitaryToken;
        public int requireMilitaryNumber;
        public string? startTime;
        public int power;
    }

    public sealed class Upgrades
    {
        /// <summary>
        /// The same five parts as in Email.PartsLevels; a new part has to be added in both classes.
        /// </summary>
        public List<Upgrade>? muzzle, turret, chassis, engine, track;
    }

    public sealed class Upgrade
    {
        public UniqueId id;
        public int level;
        public float armorIncrease, attackIncrease, movementIncrease, fireSpeedIncrease;
        public PurchaseInfo? purchaseInfo;
    }

    public sealed class TechTreeNode
    {
        public string? type;
        public UniqueId id;
        public int level;
        /// <summary>
        /// Names the other node by id, not by reference, so following a chain needs a lookup for
        /// each step.
        /// </summary>
        public UniqueId dependsOnId;
        public PurchaseInfo? purchaseInfo;
    }

    public sealed class Custom
    {
        public float armorIncrease, attackIncrease, movementIncrease, durationHours, fireSpeedIncrease;
        public PurchaseInfo? purchaseInfo;
        public UniqueId rankUnlocked;
        public string? startDate, endDate, startTime;
    }

    public sealed class Chest
    {
        /// <summary>
        /// Nothing checks that a minimum is at most its maximum, so code that draws a random amount
        /// must handle a reversed pair.
        /// </summary>
        public int nCards, minSoftCurrency, maxSoftCurrency, minHardCurrency, maxHardCurrency, minEnergy, maxEnergy;
        public int minRareCards, minLegendaryCards;
        public string? rarity;
        public PurchaseInfo? purchaseInfo;
        public SpecialPrizes? specialPrizes;
    }

    public sealed class SpecialPrizes
    {
        public double chancePatternDecal, chanceUnlimitedEnergy, chanceAmmo;
        public List<ChestRewards.SpecialPrizes.Token> tokens = [];
    }

    public sealed class Pack
    {
        public List<UniqueId>? duroz;
        /// <summary>
        /// Levels are kept apart from the duroz list, so a tank in the list may have no entry here.
        /// </summary>
        public Dictionary<UniqueId, Email.PartsLevels>? durozUpgrades;
        public List<UniqueId>? decals, patterns, unlimitedEnergies, chests, coupons, hcVipRewards;
        public List<AmmoItem>? ammo;
        public Dictionary<UniqueId, PowerUpCardItem>? powerUpCards;
        /// <summary>
        /// Null means the pack doesn't mention that item. Arithmetic on a null int? gives null, so
        /// replace it with 0 before summing.
        /// </summary>
        public int? hard, soft, energy, vipDays, vipPoints, militaryToken, score, freeEnergyDays, nicknameChanges;
        public int? techPoints;
        public PurchaseInfo? purchaseInfo, vipPurchaseInfo;
        public UniqueId rankUnlocked;
        public int expirationHours, cycleDurationHours, cycleLimit;
        public PackCustomConditions? customConditions;
        public string? startDate, endDate;
        public int? percentageOff;
        /// <summary>
        /// Starts empty, unlike the pack's nullable lists, so it can be looped over without a null
        /// check unless something sets it to null.
        /// </summary>
        public List<TokenReward> tokens = [];
        public List<int>? hardCurrencySplits, softCurrencySplits;
        public string? windowType, mainClaimable;
        public int? groupId, perPurchaseLimit;
        public bool? firstTimeIgnore;
    }

    public sealed class AmmoItem
    {
        public UniqueId id;
        public int amount;
    }

    public sealed class PowerUpCardItem
    {
        /// <summary>
        /// The id is also the key in Pack.powerUpCards, and nothing here makes the two agree.
        /// </summary>
        public UniqueId id;
        public int amount;
    }

    /// <summary>
    /// Minimums default to 0 and maximums to large values, so a condition that isn't given leaves
    /// its range wide. A maximum without such a default would be 0 and could shut out nearly
    /// everyone.
    /// </summary>
    public sealed class PackCustomConditions
    {
        public bool? paying;
        /// <summary>
        /// These defaults are finite: a level of 120 lies above maxLevel unless the pack raises it.
        /// </summary>
        public int minLevel, maxLevel = 99, minExpenseDollars, maxExpenseDollars = 99999, minSoftCurrency;
        /// <summary>
        /// No int can exceed int.MaxValue, so by default the currency maximums exclude nobody.
        /// </summary>
        public int maxSoftCurrency = int.MaxValue, minHardCurrency, maxHardCurrency = int.MaxValue, minEnergy;
        public int maxEnergy = 99, minSinglePayment, maxSinglePayment = 999, minDaysSinceLastPlayed;
        public int maxDaysSinceLastPlayed = 999, minLoseChain, maxLoseChain = 99999999, minLoseChainPvp;
        public int maxLoseChainPvp = 99999999, minRankIndex, maxRankIndex = 999, minDaysSinceLastRankUp;
        public int maxDaysSinceLastRankUp = 99999999;
        /// <summary>
        /// Has three states, so null can be told from an explicit false; checkTank below has just
        /// two.
        /// </summary>
        public bool? checkUnlimitEnergy;
        public bool checkTank;
        public UniqueId purchasedTank;
        public int minTankPartLevel, maxTankPartLevel = 999;
        public bool minTankPartCheckAll, maxTankPartCheckAll;
        public int minTankTier, maxTankTier = 100;
    }

    public sealed class Coupon
    {
        public int expirationHours;
        /// <summary>
        /// A key can occur once, so an id maps to a single other id.
        /// </summary>
        public Dictionary<UniqueId, UniqueId>? couponerizingMap;
    }

    public sealed class HcVipReward
    {
        public int expirationHours, hcReward;
    }

    public sealed class Ammo
    {
        public int limit;
    }

    public sealed class TokenConfig
    {
        public int limit;
    }

    public sealed class PiggyBank
    {
        public int minUserBattlesTillSavingsBegin, maxPiggyBanksPerUser, maxCapacity, minBuyLoad, battleDeposit;
        public int upgradeDeposit, expirationHours;
    }
}
