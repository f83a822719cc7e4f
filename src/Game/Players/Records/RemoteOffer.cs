/*
 * Turns an offer from the server's configuration into an item that the store can show and sell.
 * Create copies the offer's own fields, then derives price, expiration and contents from its pack,
 * resolving ids through the lookup functions that the caller passes in. AmountsOf supplies the
 * countable contents, such as currency and energy, and leaves out those that are absent.
 */
using Duskroll.Career;
using Duskroll.Core.Assets;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Shop;

namespace Duskroll.Players.Records;

/// <summary>A special offer of a pack that is defined by the server.</summary>
public sealed class RemoteOffer
{
    public string? name;
    public DateTime startDate, endDate;
    public int priority, maxUses, totalQuantity;
    public Dictionary<string, string>? title;
    public Metagame.Pack? pack;
    public Assets? assetsIds;
    public string? displayName;
    public bool autoShow;
    public int views;

    /// <summary>Creates the store's item. The functions look up ids and return null for unknown ones.</summary>
    public RemoteOfferData Create(
        UniqueId id, Func<string?, IapId?> iapIdMap, Func<UniqueId, TankData?> tankMap, Func<UniqueId, TankDecalData?> decalMap,
        Func<UniqueId, TankPatternData?> patternMap, Func<UniqueId, ChestData?> chestMap, int maxEnergyPayingPlayer)
    {
        // An offer without a pack goes on with an empty one, which spares the steps below a null
        // check. Initialize still receives the original pack, null included.
        var contents = pack ?? new Metagame.Pack();
        var offer = new RemoteOfferData();
        offer.Initialize(
            name, id, startDate, endDate, maxUses, totalQuantity, priority, TemplateOf(assetsIds?.button), TemplateOf(assetsIds?.popUp),
            Helper.CreateLocalizationKey(name, title), displayName, autoShow, views, pack);
        offer.BaseStoreInfo = PriceOf(contents.purchaseInfo ?? new Metagame.PurchaseInfo(), iapIdMap);
        // The pack counts in hours: 36 gives a time span of one day and twelve hours.
        offer.ExpirationTime = TimeSpan.FromHours(contents.expirationHours);
        // A missing list counts as empty. The spreads are enumerated here, so the lookups run
        // during Create and not when the player claims the offer. Amounts come after tanks,
        // upgrades, customs and chests.
        offer.ClaimablesFactories =
        [
            .. (contents.duroz ?? []).Select(tank => new TankFactoryData { Info = new(tankMap(tank)!, default, null, null) }),
            .. (contents.durozUpgrades ?? []).Select(
                tank => new TankUpgradeFactoryData { Info = new(tankMap(tank.Key)!, tank.Value.ToInfo(), null, null) }),
            .. (contents.decals ?? []).Select(decal => new TankCustomsFactoryData { TankCustomsData = decalMap(decal) }),
            .. (contents.patterns ?? []).Select(pattern => new TankCustomsFactoryData { TankCustomsData = patternMap(pattern) }),
            .. (contents.chests ?? []).Select(chest => new ChestFactoryData { ChestData = chestMap(chest) }),
            .. AmountsOf(contents, maxEnergyPayingPlayer),
        ];
        return offer;
    }

    private static ObjectTemplateId? TemplateOf(AssetId? asset) => asset == null ? null : new ObjectTemplateId(asset.guid, asset.fileId);

    /// <summary>
    /// A missing delivery time becomes zero seconds. The purchase id goes through iapIdMap, which
    /// may give null.
    /// </summary>
    private static Store.BuyableInfo PriceOf(Metagame.PurchaseInfo price, Func<string?, IapId?> iapIdMap) => new(
        price.soft, price.hard, price.techPoints, iapIdMap(price.iap), TimeSpan.FromSeconds(price.deliverTime ?? 0),
        price.tankTierPriceMultiplier, price.freeIap);

    /// <summary>
    /// Yields one factory per kind of amount. It is an iterator, so its checks run only as Create
    /// spreads the result.
    /// </summary>
    private static IEnumerable<ClaimableFactoryData> AmountsOf(Metagame.Pack pack, int fullEnergy)
    {
        // Both currencies share one factory, so either is enough to create it: soft 500 without
        // hard gives 500 and 0.
        if (Has(pack.soft) || Has(pack.hard))
            yield return new CurrencyFactoryData { SoftCurrency = pack.soft ?? 0, HardCurrency = pack.hard ?? 0 };
        if (Has(pack.techPoints))
            yield return new TechPointsFactoryData { TechPointsChange = new(pack.techPoints!.Value) };
        // An amount that reaches fullEnergy sets the flag and drops the number. With fullEnergy
        // 30, 45 gives (true, 0) and 12 gives (false, 12).
        if (Has(pack.energy))
            yield return new EnergyFactoryData { EnergyChange = pack.energy >= fullEnergy ? new(true, 0) : new(false, pack.energy!.Value) };
        if (Has(pack.vipDays))
            yield return new VipFactoryData { VipChange = new(TimeSpan.FromDays(pack.vipDays!.Value)) };
        if (Has(pack.vipPoints))
            yield return new VipPointsFactoryData { VipPointsChange = new(pack.vipPoints!.Value) };
        if (Has(pack.freeEnergyDays))
            yield return new FreeEnergyFactoryData { FreeEnergyChange = new(TimeSpan.FromDays(pack.freeEnergyDays!.Value)) };
        if (Has(pack.nicknameChanges))
            yield return new NicknameFactoryData { NicknameChange = new(pack.nicknameChanges!.Value) };

        // Null and 0 both count as absent, so the reads of Value after this check cannot throw.
        static bool Has(int? amount) => amount is not (null or 0);
    }

    public sealed class Assets
    {
        public AssetId? button, popUp;
    }
}
