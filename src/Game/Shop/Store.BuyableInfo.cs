/*
 * Holds an item's raw prices per currency and works out what a buyer pays. The cost fields stay as
 * they were given, while the tier multiplier and the discount are applied anew on each read. Merge
 * therefore passes on raw costs, so that neither is applied twice, but its result starts without
 * Discount and TankTier. As this is a struct, setting those two on a copy leaves the source
 * unchanged.
 */
using System.Globalization;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Shop;

public sealed partial class Store
{
    /// <summary>Prices of an item by currency. It isn't sold in a currency without a price.</summary>
    public struct BuyableInfo(
        int? softCurrencyCost, int? hardCurrencyCost, int? techPointsCost, IapId? iapId, TimeSpan deliveryTime,
        float? tankTierPriceMultiplier = null, bool? freeIap = null, bool hasVipInfo = false,
        Metagame.PurchaseInfo.TokenCost? tokenCost = null)
    {
        /// <summary>
        /// Null means that the item has no price in this currency, while 0 is a price and still
        /// counts when Currency is chosen.
        /// </summary>
        private int? _softCurrencyCost = softCurrencyCost;
        private int? _hardCurrencyCost = hardCurrencyCost;
        private int? _techPointsCost = techPointsCost;
        private bool? _freeIap = freeIap;
        private float? _tankTierPriceMultiplier = tankTierPriceMultiplier;
        private IapId? _iapId = iapId;
        private TimeSpan _deliveryTime = deliveryTime;
        private bool _hasVipInfo = hasVipInfo;
        private Metagame.PurchaseInfo.TokenCost? _tokenCost = tokenCost;

        /// <summary>The buyer's discount on this item.</summary>
        public IDiscount? Discount;

        /// <summary>Tier of the buyer's best tank. When null, the signed-in player's is used.</summary>
        public int? TankTier;

        /// <summary>
        /// The multiplier comes first and the discount is taken from its result. A cost of 100 with
        /// multiplier 0.5 and tier 4 becomes 200, and a discount of 25% then leaves 150.
        /// </summary>
        public readonly CurrencyValue SoftCurrency => new(ApplyTankTierPriceMultiplier(_softCurrencyCost), Discount);

        public readonly CurrencyValue HardCurrency => new(ApplyTankTierPriceMultiplier(_hardCurrencyCost), Discount);

        /// <summary>
        /// Tech points get the discount but ignore the tier multiplier.
        /// </summary>
        public readonly CurrencyValue TechPoints => new(_techPointsCost, Discount);

        public readonly CurrencyValue TokenCostCurrency => new(_tokenCost?.num, Discount);

        public readonly Metagame.PurchaseInfo.TokenCost? TokenCost => _tokenCost;

        public readonly float? TankTierPriceMultiplier => _tankTierPriceMultiplier;

        public readonly bool? FreeIap => _freeIap;

        public readonly bool HasVipInfo => _hasVipInfo;

        public readonly IapId? IapId => _iapId;

        public readonly TimeSpan DeliveryTime => _deliveryTime;

        /// <summary>Items without a delivery time are claimed automatically.</summary>
        public readonly bool AutoClaim => DeliveryTime == TimeSpan.Zero;

        /// <summary>
        /// The first match wins, so an item with both a product id and a cost in hard currency
        /// counts as Iap. Tokens come last and need a price above zero after the discount.
        /// </summary>
        public readonly Currency Currency =>
            _iapId != null ? Currency.Iap
            : _hardCurrencyCost.HasValue ? Currency.Hard
            : _softCurrencyCost.HasValue ? Currency.Soft
            : _freeIap.HasValue ? Currency.FreeIap
            : _techPointsCost.HasValue ? Currency.TechPoints
            : _tokenCost != null && TokenCostCurrency.Value > 0 ? Currency.Token
            : Currency.Unknown;

        /// <summary>Returns these prices with the server's overrides. Prices in tokens are dropped.</summary>
        public readonly BuyableInfo Merge(Metagame.PurchaseInfo told, bool hasVipInfo = false) => new(
            told.soft ?? _softCurrencyCost, told.hard ?? _hardCurrencyCost, told.techPoints ?? _techPointsCost, _iapId,
            TimeSpan.FromSeconds(told.deliverTime ?? (int)_deliveryTime.TotalSeconds),
            told.tankTierPriceMultiplier ?? _tankTierPriceMultiplier, told.freeIap ?? _freeIap, hasVipInfo);

        /// <summary>
        /// For Iap this is the product's expected price tier, not an amount of money. FreeIap,
        /// Token and the other currencies without a case give 0.
        /// </summary>
        public readonly int GetCost(Currency currency) => currency switch
        {
            Currency.Soft => SoftCurrency.Value,
            Currency.Hard => HardCurrency.Value,
            Currency.TechPoints => TechPoints.Value,
            Currency.Iap => _iapId?.ExpectedPriceTier ?? 0,
            _ => 0,
        };

        /// <summary>
        /// A missing price stays null rather than turning into 0, which would look like a free
        /// item. Without a positive multiplier or a known tier, the price is unchanged. Halves
        /// round to the even number: price 1 with multiplier 0.5 and tier 5 is 2.5, which gives 2.
        /// </summary>
        public readonly int? ApplyTankTierPriceMultiplier(int? price) =>
            price.HasValue ? ApplyTankTierPriceMultiplier(price.Value, _tankTierPriceMultiplier, TankTier) : null;

        /// <summary>Multiplies a price with the multiplier and the tier of the buyer's best tank.</summary>
        public static int ApplyTankTierPriceMultiplier(int price, float? multiplier, int? tankTier = null) =>
            multiplier > 0 && (tankTier ?? App.UserProfile?.MaxTankTier) is { } tier
                ? (int)MathF.Round(multiplier.Value * tier * price)
                : price;

        /// <summary>
        /// Shows the costs after multiplier and discount, and a missing price appears as 0.
        /// </summary>
        public override readonly string ToString() => string.Create(
            CultureInfo.InvariantCulture,
            $"{nameof(BuyableInfo)} [SoftCurrencyCost={SoftCurrency.Value}, HardCurrencyCost={HardCurrency.Value}, IapId={IapId}, "
            + $"DeliveryTime={DeliveryTime}, FreeIap={FreeIap}, TankTierPriceMultiplier={TankTierPriceMultiplier}]");
    }
}
