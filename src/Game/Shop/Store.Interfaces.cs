namespace Duskroll.Shop;

public sealed partial class Store
{
    /// <summary>Anything that is sold.</summary>
    public interface IBuyable
    {
        /// <summary>What the purchase grants, in the order in which it is granted.</summary>
        IEnumerable<IClaimable> Claimables { get; }

        /// <summary>The thing's own price list.</summary>
        BuyableInfo BaseStoreInfo { get; }

        /// <summary>The price list for VIP players; it counts only when its HasVipInfo is set.</summary>
        BuyableInfo VipStoreInfo { get; }

        /// <summary>The price list that holds for the buyer.</summary>
        BuyableInfo StoreInfo { get; }
    }

    /// <summary>Marks what a purchase or a reward can grant.</summary>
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

    /// <summary>The tech points that can pay for one buyable; writing a lower total spends them.</summary>
    public interface ITechPoints
    {
        int TechPoints { get; set; }
    }

    /// <summary>Who buys: the signed-in player, as the store sees him.</summary>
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

        /// <summary>How often each limited buyable was bought.</summary>
        Dictionary<UniqueId, int> PurchaseCounts { get; }

        /// <summary>With so many seconds or fewer to go, a delivery is finished for free.</summary>
        int MinTimeToClaim { get; }

        /// <summary>Whether the player has ever paid real money.</summary>
        bool Paying { get; }

        ITechPoints GetTechPoints(IBuyable buyable);

        /// <summary>The buyable's own price list with the buyer's discount.</summary>
        BuyableInfo GetBuyableInfo(IBuyable buyable);

        /// <summary>Takes over everything that the buyable grants.</summary>
        void Claim(IBuyable buyable);

        /// <summary>The buyer's own rules; the reason tells what stands in the way.</summary>
        bool CanBuy(IBuyable buyable, out object? reason);

        int GetTokenDataAmount(UniqueId id);

        bool SetTokenDataAmount(UniqueId id, int ChangeNumber);
    }

    /// <summary>A buyable that the server must acknowledge before it is paid.</summary>
    public interface IAckable
    {
        bool Acked { get; set; }
    }

    /// <summary>A buyable that may be the discounted copy of another.</summary>
    public interface ICouponifiable
    {
        bool Couponified { get; }
    }

    /// <summary>What can put a discounted copy in the place of a buyable.</summary>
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
