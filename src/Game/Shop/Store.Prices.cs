using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Shop;

// Prices, and whether items can be bought.
public sealed partial class Store
{
    /// <summary>Returns the item's current prices for the signed-in player, with all discounts. Used for labels, confirmations and payments
    /// alike, so that the price shown is the price charged.</summary>
    public BuyableInfo GetBuyableInfo(IBuyable buyable)
    {
        if (App.UserProfile is not { } buyer)
            return buyable.BaseStoreInfo;
        var info = buyer.HasVip && buyable.VipStoreInfo is { HasVipInfo: true } forVips ? forVips : buyer.GetBuyableInfo(buyable);
        return Reduce(info, info.Discount, GetItemDiscountActivityByBuyable(buyable));
    }

    /// <summary>Returns prices with the buyer's own discount, followed by that of an activity.</summary>
    public static BuyableInfo Reduce(BuyableInfo list, IDiscount? offer, Metagame.ItemDiscountActivity? sale) =>
        list with { Discount = sale == null ? offer : new ActivityDiscount(offer, sale.discount) };

    /// <summary>Returns the total discount on a kind of item, as a fraction of the price. The buyer's own discount and that of an activity
    /// are multiplied.</summary>
    public static float SavingOn(DiscountOffer.Type kind, int tier = -1)
    {
        var activity = App.ActivityData;
        var sale = kind switch
        {
            DiscountOffer.Type.Tank when activity.IsTankDiscountActivity("") => activity.tankDiscountActivity,
            DiscountOffer.Type.Custom when activity.IsCustomItemDiscountActivity("") => activity.customItemDiscountActivity,
            DiscountOffer.Type.Upgrade => activity.FindSaleOfParts(tier),
            _ => null,
        };
        return 1 - ((1 - (App.UserProfile?.Discounts.ActiveOffer?.SavingOn(kind) ?? 0)) * (sale?.discount ?? 1));
    }

    /// <summary>Returns the currency in which the item is sold.</summary>
    public Currency GetBestCurrencyForBuyable(IBuyable buyable) => GetCurrency(buyable, GetBuyableInfo(buyable));

    /// <summary>Returns the currency in which the item can be bought on this device: real money if possible, otherwise another one that has
    /// a price.</summary>
    public Currency GetSellingCurrency(IBuyable buyable)
    {
        var info = GetBuyableInfo(buyable);
        return info.IapId != null && IsSold(info.IapId) ? Currency.Iap
            : info.HardCurrency.HasValue ? Currency.Hard
            : info.SoftCurrency.HasValue ? Currency.Soft
            : info.FreeIap == true ? Currency.FreeIap
            : Currency.Unknown;
    }

    /// <summary>Returns the multipliers for a pack's contents when it is paid with this currency.</summary>
    public static PackRates GetRates(PackItemData.Item pack, Currency currency) =>
        App.ActivityData.GetRates(pack.Contents, currency == Currency.Iap);

    /// <summary>Returns the kind of token that the item is sold for; null when there is none.</summary>
    public static TokenData? FindToken(BuyableInfo info) => info.TokenCost is { } cost ? GameData.Current.Tokens.Get(cost.id) : null;

    /// <summary>Returns the price of one item in its currency.</summary>
    public CurrencyValue GetPrice(IBuyable buyable)
    {
        var info = GetBuyableInfo(buyable);
        return GetPrice(buyable, info, GetCurrency(buyable, info));
    }

    /// <summary>Returns the price in the item's currency; -1 for real money, -2 for a gift, -3 when it isn't sold.</summary>
    public int GetCostForBuyable(IBuyable buyable) => GetBestCurrencyForBuyable(buyable) switch
    {
        Currency.Iap => -1,
        Currency.FreeIap => -2,
        Currency.Unknown => -3,
        _ => GetPrice(buyable).Value,
    };

    /// <summary>Returns the activity that currently reduces the item's price.</summary>
    public Metagame.ItemDiscountActivity? GetItemDiscountActivityByBuyable(IBuyable buyable) => buyable switch
    {
        TankData.Item tank => App.ActivityData.FindSale(tank.Data),
        TankCustomsData.Item custom => App.ActivityData.FindSale(custom.Data),
        TankData.Item.BuyablePartUpgrade upgrade => App.ActivityData.FindSaleOfParts(upgrade.Tank.Data.Tier),
        _ => null,
    };

    public IEnumerable<Order> GetOrdersForBuyable(IBuyable buyable) =>
        App.UserProfile?.Orders.WhichContainsAnyClaimables(buyable.Claimables) ?? [];

    /// <summary>Returns whether packs of a category are sold to the player: gold costs real money, and shells have a level.</summary>
    public bool Sells(PackItemData.PackCategory category) => category switch
    {
        PackItemData.PackCategory.HardCurrency => CanMakePayments,
        PackItemData.PackCategory.Ammo => App.UserProfile is { UnlockedAmmo: true },
        _ => true,
    };

    /// <summary>Returns whether packs of a kind bring more now, and are sold to the player.</summary>
    public bool IsDoubled(DoubleActivityType kind) => App.ActivityData.IsDoubleActivity(kind) && Sells(CategoryOf(kind));

    public static PackItemData.PackCategory CategoryOf(DoubleActivityType kind) => kind switch
    {
        DoubleActivityType.Hard => PackItemData.PackCategory.HardCurrency,
        DoubleActivityType.Soft => PackItemData.PackCategory.SoftCurrency,
        DoubleActivityType.Chest => PackItemData.PackCategory.ChestPack,
        _ => PackItemData.PackCategory.Ammo,
    };

    public OrderError CanBuy(IBuyable buyable) => CanBuy(buyable, Currency.Unknown, out _);

    [Unused]
    public OrderError CanBuy(IBuyable buyable, out object? reason) => CanBuy(buyable, Currency.Unknown, out reason);

    public OrderError CanBuy(IBuyable buyable, Currency currency) => CanBuy(buyable, currency, out _);

    /// <summary>Returns why the item can't be bought now. <paramref name="reason"/> is the buyer's own obstacle, if any.</summary>
    public OrderError CanBuy(IBuyable buyable, Currency currency, out object? reason, int count = 1)
    {
        reason = null;
        var info = GetBuyableInfo(buyable);
        return FindObstacle(buyable, out reason) is not OrderError.None and var error ? error
            : GetOrdersForBuyable(buyable).Any(order => order.Buyable != buyable) ? OrderError.ClaimablePending
            : CanPay(buyable, info, currency == Currency.Unknown ? GetCurrency(buyable, info) : currency, count);
    }

    public int GetBuyablePurchaseCount(IBuyableLimit limit) => App.UserProfile?.PurchaseCounts.GetValueOrDefault(limit.PurchaseId) ?? 0;

    public int GetBuyableRemainingPurchases(IBuyableLimit limit) => limit.MaxPurchases - GetBuyablePurchaseCount(limit);

    /// <summary>Checks an order before its payment. It must wait for other orders with the same content that are further
    /// advanced.</summary>
    private OrderError CanPay(Order order, out object? reason) =>
        FindObstacle(order.Buyable, out reason) is not OrderError.None and var error ? error
        : GetOrdersForBuyable(order.Buyable)
            .Any(other => other != order && !other.IsFinished && other.State > OrderState.RequestPayment) ? OrderError.ClaimablePending
        : CanPay(order.Buyable, order.Info!.Value, order.Currency, order.Count);

    private OrderError FindObstacle(IBuyable buyable, out object? reason)
    {
        reason = null;
        if (App.UserProfile is not { } buyer
            || (buyable is IBuyableDateRange range && (range.Start > App.ServerTime || range.End < App.ServerTime))
            || (buyable is IBuyableLimit limit && GetBuyableRemainingPurchases(limit) < 1)
            || (buyable is PackItemData.Item pack && !buyer.isPackAvailable(pack, false))
            || buyable is TankData.Item { Data.IsReleased: false } or TankCustomsData.Item { Data.IsSold: false }
            || (buyable is TankData.Item { Data: var tank } && !buyer.MeetsRequirements(tank)))
            return OrderError.NotAvailable;
        return buyer.CanBuy(buyable, out reason) ? OrderError.None : OrderError.BuyerCantBuy;
    }

    private OrderError CanPay(IBuyable buyable, BuyableInfo info, Currency currency, int count) => currency switch
    {
        Currency.Iap => IsSold(info.IapId) ? OrderError.None : OrderError.CurrencyNotAvailable,
        Currency.FreeIap => info.FreeIap.HasValue ? OrderError.None : OrderError.CurrencyNotAvailable,
        _ => GetPrice(buyable, info, currency) is not { HasValue: true } price ? OrderError.CurrencyNotAvailable
            : GetBalance(buyable, info, currency) < (long)price.Value * count
                || App.UserProfile!.MilitaryToken < GetExtraTokens(buyable, currency) ? OrderError.NotEnoughCurrency
            : OrderError.None,
    };

    private static Currency GetCurrency(IBuyable buyable, BuyableInfo info) =>
        info.Currency is not Currency.Unknown and var currency ? currency
        : buyable is TankData.Item { Data.RequiresMilitaryToken: true } ? Currency.MilitaryToken
        : Currency.Unknown;

    private static CurrencyValue GetPrice(IBuyable buyable, BuyableInfo info, Currency currency) => currency switch
    {
        Currency.Soft => info.SoftCurrency,
        Currency.Hard => info.HardCurrency,
        Currency.TechPoints => info.TechPoints,
        // Discounts don't apply to tokens.
        Currency.Token => new(info.TokenCost?.num, null),
        Currency.MilitaryToken => new((buyable as TankData.Item)?.Data.RequireMilitaryNumber, null),
        _ => default,
    };

    /// <summary>Military tokens that a tank costs in addition to its price.</summary>
    private static int GetExtraTokens(IBuyable buyable, Currency currency) =>
        buyable is TankData.Item tank && currency != Currency.MilitaryToken ? tank.Data.RequireMilitaryNumber : 0;

    private static int GetBalance(IBuyable buyable, BuyableInfo info, Currency currency)
    {
        var buyer = App.UserProfile!;
        return currency switch
        {
            Currency.Soft => buyer.SoftCurrency,
            Currency.Hard => buyer.HardCurrency,
            Currency.TechPoints => buyer.GetTechPoints(buyable).TechPoints,
            Currency.Token => buyer.GetTokenDataAmount(info.TokenCost!.id),
            Currency.MilitaryToken => buyer.MilitaryToken,
            _ => 0,
        };
    }

    /// <summary>Discount of an activity, applied after another one.</summary>
    public sealed class ActivityDiscount(IDiscount? other, float factor) : IDiscount
    {
        public int Apply(int price) => Utils.CalcDiscountPrice(other?.Apply(price) ?? price, factor);

        public bool Matches(IBuyable buyable) => true;

        public string Format(LocalizationKey key) =>
            key.GetLocalized((1 - factor).ToString("0%", System.Globalization.CultureInfo.InvariantCulture));
    }
}
