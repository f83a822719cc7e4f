/*
 * Builds the store part of the configuration: tanks with upgrades and tech trees, decals,
 * patterns, chests, packs, coupons, ammo, tokens, the piggy bank and, by a separate call, the card
 * shop. Write is the main entry and hands each kind of item to its own helper; WritePrice is the
 * shared step that turns a price into a PurchaseInfo. Packs take a second step, in which
 * AddContent sorts their contents into the fields of the pack one after another. Nothing is kept
 * between calls. Items are keyed by id, so a duplicate within one section throws, as does pack
 * content of an unknown kind.
 */
using System.Globalization;
using Duskroll.Career;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.LocalServer.Configuration;

/// <summary>Writes everything that is sold into the configuration, with prices and contents.</summary>
internal static class StoreSections
{
    /// <summary>
    /// Packs also need the paying player's maximum energy, which replaces the amount when a pack
    /// fills the tank. In iapCoupon, a coupon that isn't a PackCouponData gets an empty map instead
    /// of null.
    /// </summary>
    public static Metagame.Store Write(GameData data) => new()
    {
        tank = data.Tanks.ToDictionary(tank => tank.UniqueId, WriteTank),
        decal = WriteCustoms(data.Decals),
        pattern = WriteCustoms(data.Patterns),
        chest = data.Chests.ToDictionary(chest => chest.UniqueId, WriteChest),
        pack = data.Packs.ToDictionary(pack => pack.UniqueId, pack => WritePack(pack, data.Balance.MaxEnergyPayingPlayer)),
        iapCoupon = data.DiscountCoupons.ToDictionary(coupon => coupon.UniqueId, coupon => new Metagame.Coupon
        {
            expirationHours = coupon.ExpirationHours,
            couponerizingMap = (coupon as PackCouponData)?.CouponerizingMap.ToDictionary(pair => pair.key, pair => pair.value) ?? [],
        }),
        hcVipReward = data.RewardCoupons.ToDictionary(coupon => coupon.UniqueId, coupon => new Metagame.HcVipReward
        {
            expirationHours = coupon.ExpirationHours,
            hcReward = coupon.HcReward,
        }),
        ammo = data.Ammo.ToDictionary(ammo => ammo.UniqueId, ammo => new Metagame.Ammo { limit = ammo.Limit }),
        token = data.Tokens.ToDictionary(token => token.UniqueId, token => new Metagame.TokenConfig { limit = token.Limit }),
        piggyBank = WritePiggyBank(data.PiggyBank),
    };

    /// <summary>
    /// Items are keyed by rarity, so two with the same rarity throw ArgumentException. The
    /// multipliers are written beside the base prices and aren't applied to them here.
    /// </summary>
    public static PowerupShopStats WriteCardShop(PowerUpShopData shop) => new()
    {
        priceMultiplier = shop.PriceMultiplier,
        tankTierPriceMultiplier = shop.TankTierPriceMultiplier,
        info = shop.Items.ToDictionary(item => item.rarity, item => new PowerupShopStats.Item
        {
            basePrice = item.basePrice,
            buyLimitation = item.buyLimitation,
        }),
    };

    private static Metagame.PiggyBank WritePiggyBank(PiggyBankData bank) => new()
    {
        minUserBattlesTillSavingsBegin = bank.MinUserBattlesTillSavingsBegin,
        maxPiggyBanksPerUser = bank.MaxPiggyBanksPerUser,
        maxCapacity = bank.MaxCapacity,
        minBuyLoad = bank.MinBuyLoad,
        battleDeposit = bank.BattleDeposit,
        upgradeDeposit = bank.UpgradeDeposit,
        expirationHours = bank.ExpirationHours,
    };

    /// <summary>
    /// The delivery time is cut to whole seconds: 90.5 seconds become 90. Without an IapId, iap is
    /// null. A token cost isn't carried over, which is why WriteCustoms filters such items out
    /// before their price gets here.
    /// </summary>
    private static Metagame.PurchaseInfo WritePrice(Store.BuyableInfo price) => new()
    {
        soft = price.SoftCurrency.RawValue,
        hard = price.HardCurrency.RawValue,
        techPoints = price.TechPoints.RawValue,
        freeIap = price.FreeIap,
        tankTierPriceMultiplier = price.TankTierPriceMultiplier,
        deliverTime = (int)price.DeliveryTime.TotalSeconds,
        iap = price.IapId?.ToString(),
    };

    /// <summary>
    /// Values come from the base attributes, before any upgrade; what the parts add is listed
    /// separately under upgrades. The tech tree is flattened into a list in which dependsOnId
    /// refers to the parent node, and a node without a parent gets the default id. A tank without
    /// an unlocking rank gets the default id too.
    /// </summary>
    private static Metagame.Tank WriteTank(TankData tank)
    {
        var attributes = tank.BaseAttributes;
        return new()
        {
            tier = tank.Tier,
            turnForce = attributes.TurnForce,
            force = attributes.Force,
            forwardFriction = attributes.ForwardFriction,
            rotationFriction = attributes.RotationFriction,
            roundsPerMinute = attributes.RoundsPerMinute,
            turretSpeed = attributes.TurretSpeed,
            totalEnergy = attributes.TotalEnergy,
            baseDamage = attributes.BaseDamage,
            frontArmorMultiplier = attributes.FrontArmorMultiplier,
            sideArmorMultiplier = attributes.SideArmorMultiplier,
            rearArmorMultiplier = attributes.BackArmorMultiplier,
            purchaseInfo = WritePrice(tank.BaseStoreInfo),
            upgrades = new()
            {
                muzzle = WriteUpgrades(tank, tank.Parts.Muzzle),
                turret = WriteUpgrades(tank, tank.Parts.Turret),
                chassis = WriteUpgrades(tank, tank.Parts.Chassis),
                engine = WriteUpgrades(tank, tank.Parts.Engine),
                track = WriteUpgrades(tank, tank.Parts.Track),
            },
            techTree = [.. tank.TechTreeInfo.AllNodes.Select(node => new Metagame.TechTreeNode
            {
                type = node.Name,
                id = node.UniqueId,
                level = node.Depth,
                dependsOnId = node.Parent?.UniqueId ?? default,
                purchaseInfo = WritePrice(node.BaseStoreInfo),
            })],
            rankUnlocked = tank.UnlockedRank?.UniqueId ?? default,
            medalsRequirements = [.. tank.MedalsRequirements.Select(medal => medal.UniqueId)],
            requiresPremium = tank.RequiresPremium,
            requiresMilitaryToken = tank.RequiresMilitaryToken,
            requireMilitaryNumber = tank.OriginalRequireMilitaryNumber,
            startTime = tank.StartTime,
            power = tank.Power,
        };
    }

    /// <summary>Movement is written as speed. The game converts it to force, by the tank's friction and mass.</summary>
    private static List<Metagame.Upgrade> WriteUpgrades(
        TankData tank, TankData.PartCollection.Part part) => [.. part.Select(step => new Metagame.Upgrade
    {
        id = step.Upgrade.UniqueId,
        level = step.Level,
        armorIncrease = step.Upgrade.AttributesChange.TotalEnergy.Bias,
        attackIncrease = step.Upgrade.AttributesChange.BaseDamage.Bias,
        movementIncrease = step.Upgrade.AttributesChange.Force.Bias * TankData.SpeedToMovement
            / (tank.BaseAttributes.ForwardFriction * tank.Mass),
        fireSpeedIncrease = step.Upgrade.AttributesChange.RoundsPerMinute.Bias,
        purchaseInfo = WritePrice(step.Upgrade.BaseStoreInfo),
    })];

    /// <summary>Leaves out items that are sold for tokens, because the format has no such price.</summary>
    private static Dictionary<UniqueId, Metagame.Custom> WriteCustoms(IEnumerable<TankCustomsData> customs) =>
        customs.Where(custom => custom.BaseStoreInfo.TokenCost == null).ToDictionary(custom => custom.UniqueId, WriteCustom);

    /// <summary>Increases are factors: 1 changes nothing.</summary>
    private static Metagame.Custom WriteCustom(TankCustomsData custom) => new()
    {
        armorIncrease = custom.AttributesChange.TotalEnergy.Scale,
        attackIncrease = custom.AttributesChange.BaseDamage.Scale,
        movementIncrease = custom.AttributesChange.Force.Scale,
        fireSpeedIncrease = custom.AttributesChange.RoundsPerMinute.Scale,
        durationHours = (float)custom.Duration.TotalHours,
        purchaseInfo = WritePrice(custom.BaseStoreInfo),
        rankUnlocked = custom.UnlockedRank?.UniqueId ?? default,
        startDate = custom.StartDateStr,
        endDate = custom.EndDateStr,
        startTime = custom.StartTime,
    };

    /// <summary>
    /// Soft currency, hard currency and energy are ranges, each written as a pair of minimum and
    /// maximum cast to int. The rarity is the text of ChestType, so a change of that text changes
    /// the configuration.
    /// </summary>
    private static Metagame.Chest WriteChest(ChestData chest) => new()
    {
        nCards = chest.NCards,
        minSoftCurrency = (int)chest.SoftReward.Min,
        maxSoftCurrency = (int)chest.SoftReward.Max,
        minHardCurrency = (int)chest.HardReward.Min,
        maxHardCurrency = (int)chest.HardReward.Max,
        minEnergy = (int)chest.EnergyReward.Min,
        maxEnergy = (int)chest.EnergyReward.Max,
        minRareCards = chest.MinRareCards,
        minLegendaryCards = chest.MinLegendaryCards,
        rarity = chest.ChestType.ToString(),
        purchaseInfo = WritePrice(chest.BaseStoreInfo),
        specialPrizes = new()
        {
            chancePatternDecal = chest.ChanceCustoms,
            chanceUnlimitedEnergy = chest.ChanceEnergy,
            chanceAmmo = chest.ChanceAmmo,
            tokens = chest.Tokens,
        },
    };

    /// <summary>
    /// Fills the pack's own fields first and its contents afterwards. fullTank is the energy to
    /// write for content that fills the tank, because such content has no fixed amount of its own
    /// in the format.
    /// </summary>
    private static Metagame.Pack WritePack(PackItemData pack, int fullTank)
    {
        // The collections start empty because AddContent adds to them without a null check; tokens
        // is the exception, which Metagame.Pack has to create itself. Soft and hard stay unset
        // until currency is added. Both durations go through Hours: two days give 48, but an hour
        // and a half has 30 left-over minutes and gives -90.
        var written = new Metagame.Pack
        {
            duroz = [],
            durozUpgrades = [],
            decals = [],
            patterns = [],
            unlimitedEnergies = [],
            chests = [],
            coupons = [],
            hcVipRewards = [],
            ammo = [],
            powerUpCards = [],
            purchaseInfo = WritePrice(pack.BaseStoreInfo),
            vipPurchaseInfo = pack.VipStoreInfo.HasVipInfo ? WritePrice(pack.VipStoreInfo) : null,
            rankUnlocked = pack.UnlockedRank?.UniqueId ?? default,
            expirationHours = Hours(pack.ExpirationTime),
            cycleDurationHours = Hours(pack.CycleDuration),
            cycleLimit = pack.CycleLimit,
            startDate = pack.LimitedTimeOffer.StartDateStr,
            endDate = pack.LimitedTimeOffer.EndDateStr,
            percentageOff = pack.PercentageOff,
            hardCurrencySplits = pack.HardCurrencySplits,
            softCurrencySplits = pack.SoftCurrencySplits,
            windowType = pack.WindowType.ToString(),
            mainClaimable = pack.MainClaimable,
            groupId = pack.GroupId,
            perPurchaseLimit = pack.PerPurchaseLimit,
            firstTimeIgnore = pack.FirstTimeIgnore,
        };
        // The order of the contents matters for fields with a single value, such as energy or
        // vipDays, where later content replaces earlier. Currency is summed, and the collections
        // grow.
        foreach (var content in pack.ClaimablesFactories)
            AddContent(written, content, fullTank);
        return written;
    }

    /// <summary>Hours; a time that isn't a whole number of hours is written in negative minutes.</summary>
    private static int Hours(TimeSpan time) => time.Minutes == 0 ? (int)time.TotalHours : -(int)time.TotalMinutes;

    /// <summary>
    /// Writes one piece of content into the pack, which it changes in place. It expects the
    /// collections that WritePack has created.
    /// </summary>
    private static void AddContent(Metagame.Pack pack, ClaimableFactoryData content, int fullTank)
    {
        // Cases chosen by kind of content. A pattern with { } also demands that the data behind
        // the content is there; if it is null, the case doesn't match and the content ends in the
        // exception at the bottom.
        switch (content)
        {
            case TankFactoryData { Info: var info }:
                pack.duroz!.Add(info.TankData.UniqueId);
                break;
            // Upgrades are keyed by tank, so a second upgrade for the same tank replaces the
            // first. Levels are read for all five parts.
            case TankUpgradeFactoryData { Info: { PartsUpgrades: var levels } info }:
                pack.durozUpgrades![info.TankData.UniqueId] = new()
                {
                    muzzle = levels[TankData.PartName.Muzzle],
                    turret = levels[TankData.PartName.Turret],
                    chassis = levels[TankData.PartName.Chassis],
                    track = levels[TankData.PartName.Track],
                    engine = levels[TankData.PartName.Engine],
                };
                break;
            // A custom that isn't a decal counts as a pattern. This matches the store, which has
            // one section for each of the two.
            case TankCustomsFactoryData { TankCustomsData: { } custom }:
                (custom is TankDecalData ? pack.decals! : pack.patterns!).Add(custom.UniqueId);
                break;
            // Only the id is written; what the item gives isn't repeated in the pack.
            case UnlimitedEnergyFactoryData { UnlimitedEnergyData: { } freeEnergy }:
                pack.unlimitedEnergies!.Add(freeEnergy.UniqueId);
                break;
            case ChestFactoryData { ChestData: { } chest }:
                pack.chests!.Add(chest.UniqueId);
                break;
            // Coupons are split as in Write: those for packs refer to iapCoupon, and the hard
            // currency ones in the next case refer to hcVipReward.
            case PackCouponFactoryData { PackCouponData: { } coupon }:
                pack.coupons!.Add(coupon.UniqueId);
                break;
            case HcRewardCouponFactoryData { HcRewardCouponData: { } reward }:
                pack.hcVipRewards!.Add(reward.UniqueId);
                break;
            // Each ammo content adds its own entry, so two contents with the same ammo aren't
            // merged into one amount.
            case AmmoFactoryData { Ammo: { } ammo } shells:
                pack.ammo!.Add(new() { id = ammo.UniqueId, amount = shells.Amount });
                break;
            // Keyed by card, unlike ammo: a second content with the same card replaces the amount
            // of the first, so 5 and then 3 cards leave 3.
            case PowerUpCardFactoryData { PowerUpCardData: { } card } cards:
                pack.powerUpCards![card.UniqueId] = new() { id = card.UniqueId, amount = cards.Amount };
                break;
            case TokenFactoryData { TokenData: { } token } tokens:
                pack.tokens.Add(new() { id = token.UniqueId, amount = tokens.Amount });
                break;
            // Unset amounts count as zero, so several currency contents add up: 100 soft, then 50
            // soft and 20 hard, give 150 soft and 20 hard.
            case CurrencyFactoryData currency:
                (pack.soft, pack.hard) = ((pack.soft ?? 0) + currency.SoftCurrency, (pack.hard ?? 0) + currency.HardCurrency);
                break;
            // MaxOut takes precedence over the amount in Energy, which is then ignored.
            case EnergyFactoryData { EnergyChange: var energy }:
                pack.energy = energy.MaxOut ? fullTank : energy.Energy;
                break;
            // Only whole days are written: 36 hours become 1 day, and less than 24 hours become 0.
            case VipFactoryData vip:
                pack.vipDays = (int)vip.VipChange.Duration.TotalDays;
                break;
            case VipPointsFactoryData vipPoints:
                pack.vipPoints = vipPoints.VipPointsChange.VipPoints;
                break;
            case MilitaryTokenFactoryData military:
                pack.militaryToken = military.MilitaryToken;
                break;
            case ScoreFactoryData score:
                pack.score = score.ScoreChange.Score;
                break;
            case TechPointsFactoryData techPoints:
                pack.techPoints = techPoints.TechPointsChange.TechPoints;
                break;
            // Cut to whole days in the same way as vipDays.
            case FreeEnergyFactoryData freeDays:
                pack.freeEnergyDays = (int)freeDays.FreeEnergyChange.Duration.TotalDays;
                break;
            case NicknameFactoryData nickname:
                pack.nicknameChanges = nickname.NicknameChange.Amount;
                break;
            // Reached by unknown kinds and by known ones whose data is null. Throwing stops the
            // whole store from being written; skipping the content would offer a pack that lists
            // less than it holds. A new kind of content needs a case above.
            default:
                throw new InvalidOperationException(
                    string.Create(CultureInfo.InvariantCulture, $"The configuration can't tell a {content.GetType().Name}"));
        }
    }
}
