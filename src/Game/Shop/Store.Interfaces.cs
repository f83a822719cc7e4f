namespace Duskroll.Shop;

public sealed partial class Store
{
    /// <summary>An item that the store sells.</summary>
    public interface IBuyable
    {
        /// <summary>Contents in the order in which they are granted.</summary>
        IEnumerable<IClaimable> Claimables { get; }

        /// <summary>The item's prices.</summary>
        BuyableInfo BaseStoreInfo { get; }

        /// <summary>Prices for VIP players. They only apply when HasVipInfo is set.</summary>
        BuyableInfo VipStoreInfo { get; }

        /// <summary>Prices for the current buyer.</summary>
        BuyableInfo StoreInfo { get; }
    }

    /// <summary>Anything that a purchase or reward can grant.</summary>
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

    /// <summary>Tech points that are available for an item. Setting a lower value spends them.</summary>
    public interface ITechPoints
    {
        int TechPoints { get; set; }
    }

    /// <summary>The signed-in player, as a buyer.</summary>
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

        /// <summary>Number of purchases, for items with a purchase limit.</summary>
        Dictionary<UniqueId, int> PurchaseCounts { get; }

        /// <summary>Remaining seconds from which on a delivery can be claimed for free.</summary>
        int MinTimeToClaim { get; }

        /// <summary>True when the player has ever paid real money.</summary>
        bool Paying { get; }

        ITechPoints GetTechPoints(IBuyable buyable);

        /// <summary>Returns the item's prices with the buyer's discount.</summary>
        BuyableInfo GetBuyableInfo(IBuyable buyable);

        /// <summary>Grants the contents of an item.</summary>
        void Claim(IBuyable buyable);

        /// <summary>Checks the buyer's own conditions. <paramref name="reason"/> is the first obstacle.</summary>
        bool CanBuy(IBuyable buyable, out object? reason);

        int GetTokenDataAmount(UniqueId id);

        bool SetTokenDataAmount(UniqueId id, int ChangeNumber);
    }

    /// <summary>An item that the server must confirm before the payment.</summary>
    public interface IAckable
    {
        bool Acked { get; set; }
    }

    /// <summary>An item that may be a discounted copy of another one.</summary>
    public interface ICouponifiable
    {
        bool Couponified { get; }
    }

    /// <summary>Replaces items by discounted copies.</summary>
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
