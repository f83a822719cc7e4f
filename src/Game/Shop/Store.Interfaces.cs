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

    /// Who buys: the signed-in player, as the store sees him.
    public interface IBuyer
    {
        UniqueId Id { get; }

        int SoftCurrency { get; set; }

        int HardCurrency { get; set; }

        int MilitaryToken { get; set; }

        bool HasVip { get; }

        DiscountCouponData.Item? DiscountCoupon { get; set; }

        ExpirableCouponQueue PendingDiscountCoupons { get; set; }

        OrderCollection Orders { get; }

        DiscountCollection Discounts { get; }

        /// How often each limited buyable was bought.
        Dictionary<UniqueId, int> PurchaseCounts { get; }

        /// With so many seconds or fewer to go, a delivery is finished for free.
        int MinTimeToClaim { get; }

        /// Whether the player has ever paid real money.
        bool Paying { get; }

        ITechPoints GetTechPoints(IBuyable buyable);

        /// The buyable's own price list with the buyer's discount.
        BuyableInfo GetBuyableInfo(IBuyable buyable);

        /// Takes over everything that the buyable grants.
        void Claim(IBuyable buyable);

        /// The buyer's own rules; the reason tells what stands in the way.
        bool CanBuy(IBuyable buyable, out object? reason);

        int GetTokenDataAmount(UniqueId id);

        bool SetTokenDataAmount(UniqueId id, int ChangeNumber);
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

    /// What can put a discounted copy in the place of a buyable.
    public interface ICouponizer
    {
        bool Couponfy(IBuyable original, out IBuyable? discounted);
    }

    public interface IExpirableCoupon
    {
        DateTime ExpireTime { get; set; }

        TimeSpan Duration { get; }
    }
}
