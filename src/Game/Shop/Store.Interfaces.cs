namespace Duskroll.Shop;

public sealed partial class Store
{
    /// Anything that is sold.
    public interface IBuyable
    {
        /// What the purchase grants, in the order in which it is granted.
        IEnumerable<IClaimable> Claimables { get; }

        /// The thing's own price list.
        BuyableInfo BaseStoreInfo { get; }

        /// The price list for VIP players; it counts only when its HasVipInfo is set.
        BuyableInfo VipStoreInfo { get; }

        /// The price list that holds for the buyer.
        BuyableInfo StoreInfo { get; }
    }

    /// Marks what a purchase or a reward can grant.
    public interface IClaimable;

    public interface IBuyableDateRange
    {
        DateTime? Start { get; }

        DateTime? End { get; }
    }

    public interface IBuyableLimit
    {
        UniqueId PurchaseId { get; }

        int MaxPurchases { get; }
    }

    /// The tech points that can pay for one buyable; writing a lower total spends them.
    public interface ITechPoints
    {
        int TechPoints { get; set; }
    }

    /// A buyable that the server must acknowledge before it is paid.
    public interface IAckable
    {
        bool Acked { get; set; }
    }

    /// A buyable that may be the discounted copy of another.
    public interface ICouponifiable
    {
        bool Couponified { get; }
    }

    public interface IExpirableCoupon
    {
        DateTime ExpireTime { get; set; }

        TimeSpan Duration { get; }
    }
}
