/*
 * Represents packs as they are put up for sale. Item takes its properties from its pack data, but
 * finds rewards by searching Claimables by type. DiscountItem sells an original pack on the terms
 * of another: its data is the cheaper pack, while title, percentage and most contents come from
 * the original. Since Claimables is virtual, the reward properties follow these mixed contents
 * without overrides of their own.
 */
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;

namespace Duskroll.Shop;

public partial class PackItemData
{
    public new class Item(PackItemData data) : BuyablePackData.Item(data)
    {
        public new PackItemData Data { get; } = data;

        /// <summary>The pack that determines the contents.</summary>
        public virtual PackItemData Contents => Data;

        public PackCategory Category => Data.Category;

        public PackType Type => Data.Type;

        public PackAnalyticsCategory AnalyticsCategory => Data.AnalyticsCategory;

        [Unused]
        public bool InGamePurchase => Data.InGamePurchase;

        public Picture? Sprite => Data.Sprite;

        [Unused]
        public Picture? SecondarySprite => Data.SecondarySprite;

        public virtual int PercentageOff => Data.PercentageOff;

        public int PerPurchaseLimit => Data.PerPurchaseLimit;

        /// <summary>
        /// Counts only the first currency claimable, and is 0 when the pack has none.
        /// </summary>
        public int HardCurrencyReward => First<CurrencyFactoryData.Item>()?.HardCurrency ?? 0;

        public int SoftCurrencyReward => First<CurrencyFactoryData.Item>()?.SoftCurrency ?? 0;

        public int VipPointsReward => First<VipPointsFactoryData.Item>()?.VipPoints ?? 0;

        public int ScoreReward => First<ScoreFactoryData.Item>()?.Score ?? 0;

        [Unused]
        public int TechPointsReward => First<TechPointsFactoryData.Item>()?.TechPoints ?? 0;

        private T? First<T>()
            where T : class =>
            Claimables.OfType<T>().FirstOrDefault();
    }

    /// <summary>Has the price and VIP points of its own pack, and all other contents of the original pack.</summary>
    public sealed class DiscountItem(PackItemData data, Item original, bool isVipDiscount) : Item(data), Store.ICouponifiable
    {
        /// <summary>
        /// For an original with 500 gold and 50 VIP points and a cheaper pack with 20 VIP points,
        /// the result is 500 gold and 20 points. If the cheaper pack has no VIP points, none are
        /// granted.
        /// </summary>
        private readonly List<Store.IClaimable> _originalClaimables =
        [
            .. MakeClaimables(original.Data).Where(claimable => claimable is not VipPointsFactoryData.Item),
            .. MakeClaimables(data).OfType<VipPointsFactoryData.Item>().Take(1),
        ];

        public Item OriginalPackItem { get; } = original;

        /// <summary>True when a coupon provides the discount; the purchase uses it up.</summary>
        public bool Couponified { get; set; } = isVipDiscount;

        /// <summary>
        /// Goes through the original item rather than its data, so a discount on an already
        /// discounted item still leads to the innermost pack.
        /// </summary>
        public override PackItemData Contents => OriginalPackItem.Contents;

        public override IEnumerable<Store.IClaimable> Claimables => _originalClaimables;

        public override string Title => OriginalPackItem.Title;

        public override int PercentageOff => OriginalPackItem.PercentageOff;
    }
}
