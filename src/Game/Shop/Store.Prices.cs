using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Shop;

// What things cost, and who may buy them.
public sealed partial class Store
{
    /// <summary>The price list that holds for the signed-in player now: that for VIPs or his own, less all discounts. Labels,
    /// questions and the payment all ask here, so that what is shown is what is charged.</summary>
    public BuyableInfo GetBuyableInfo(IBuyable buyable)
    {
        if (App.UserProfile is not { } buyer)
            return buyable.BaseStoreInfo;
        var info = buyer.HasVip && buyable.VipStoreInfo is { HasVipInfo: true } forVips ? forVips : buyer.GetBuyableInfo(buyable);
        return Reduce(info, info.Discount, GetItemDiscountActivityByBuyable(buyable));
    }

    /// <summary>A price list less the buyer's own offer, and then what an activity takes off.</summary>
    public static BuyableInfo Reduce(BuyableInfo list, IDiscount? offer, Metagame.ItemDiscountActivity? sale) =>
        list with { Discount = sale == null ? offer : new ActivityDiscount(offer, sale.discount) };

    /// <summary>How much less the things of a kind cost the player now, as a part of the price: in that, too, what is cheaper for him alone
    /// and what is cheaper for all multiply.</summary>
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

    /// <summary>What the thing is sold for.</summary>
    public Currency GetBestCurrencyForBuyable(IBuyable buyable) => GetCurrency(buyable, GetBuyableInfo(buyable));

    /// <summary>What the thing can be bought for here and now: for real money, where there is any to be taken, or else for what it costs
    /// besides.</summary>
    public Currency GetSellingCurrency(IBuyable buyable)
    {
        var info = GetBuyableInfo(buyable);
        return info.IapId != null && IsSold(info.IapId) ? Currency.Iap
            : info.HardCurrency.HasValue ? Currency.Hard
            : info.SoftCurrency.HasValue ? Currency.Soft
            : info.FreeIap == true ? Currency.FreeIap
            : Currency.Unknown;
    }

    /// <summary>How often the contents count of what is sold for this.</summary>
    public static PackRates GetRates(PackItemData.Item pack, Currency currency) =>
        App.ActivityData.GetRates(pack.Contents, currency == Currency.Iap);

    /// <summary>The kind of tokens that the thing is sold for, if any.</summary>
    public static TokenData? FindToken(BuyableInfo info) => info.TokenCost is { } cost ? GameData.Current.Tokens.Get(cost.id) : null;

    /// <summary>What the buyer would pay, as the payment counts it: for one, in the currency that it is sold for.</summary>
    public CurrencyValue GetPrice(IBuyable buyable)
    {
        var info = GetBuyableInfo(buyable);
        return GetPrice(buyable, info, GetCurrency(buyable, info));
    }

    /// <summary>The price in the currency that it is sold for. Below 0 there is none to count: -1 for real money, -2 for a gift, -3 for
    /// what isn't sold.</summary>
    public int GetCostForBuyable(IBuyable buyable) => GetBestCurrencyForBuyable(buyable) switch
    {
        Currency.Iap => -1,
        Currency.FreeIap => -2,
        Currency.Unknown => -3,
        _ => GetPrice(buyable).Value,
    };

    /// <summary>The timed activity that makes this thing cheaper now.</summary>
    public Metagame.ItemDiscountActivity? GetItemDiscountActivityByBuyable(IBuyable buyable) => buyable switch
    {
        TankData.Item tank => App.ActivityData.FindSale(tank.Data),
        TankCustomsData.Item custom => App.ActivityData.FindSale(custom.Data),
        TankData.Item.BuyablePartUpgrade upgrade => App.ActivityData.FindSaleOfParts(upgrade.Tank.Data.Tier),
        _ => null,
    };

    public IEnumerable<Order> GetOrdersForBuyable(IBuyable buyable) =>
        App.UserProfile?.Orders.WhichContainsAnyClaimables(buyable.Claimables) ?? [];

    public OrderError CanBuy(IBuyable buyable) => CanBuy(buyable, Currency.Unknown, out _);

    [Unused]
    public OrderError CanBuy(IBuyable buyable, out object? reason) => CanBuy(buyable, Currency.Unknown, out reason);

    public OrderError CanBuy(IBuyable buyable, Currency currency) => CanBuy(buyable, currency, out _);

    /// <summary>What stands in the way of buying so many now; the buyer's own rules give a reason.</summary>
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

    /// <summary>The same for an order that is about to be paid. Whatever else brings the same thing and is further must end
    /// first.</summary>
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
            || buyable is TankData.Item { Data.IsReleased: false } or TankCustomsData.Item { Data.IsReleased: false })
            return OrderError.NotAvailable;
        return buyer.CanBuy(buyable, out reason) ? OrderError.None : OrderError.BuyerCantBuy;
    }

    private OrderError CanPay(IBuyable buyable, BuyableInfo info, Currency currency, int count) => currency switch
    {
        Currency.Iap => IsSold(info.IapId) ? OrderError.None : OrderError.CurrencyNotAvailable,
        Currency.FreeIap => info.FreeIap.HasValue ? OrderError.None : OrderError.CurrencyNotAvailable,
        _ => GetPrice(buyable, info, currency) is not { HasValue: true } price ? OrderError.CurrencyNotAvailable
            : GetBalance(buyable, info, currency) < (long)price.Value * count
                || App.UserProfile!.MilitaryToken < GetTokensBeside(buyable, currency) ? OrderError.NotEnoughCurrency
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
        // Tokens know no discount.
        Currency.Token => new(info.TokenCost?.num, null),
        Currency.MilitaryToken => new((buyable as TankData.Item)?.Data.RequireMilitaryNumber, null),
        _ => default,
    };

    /// <summary>The military tokens that a tank costs besides its price.</summary>
    private static int GetTokensBeside(IBuyable buyable, Currency currency) =>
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

    /// <summary>A timed activity's factor, after what else is taken off.</summary>
    public sealed class ActivityDiscount(IDiscount? other, float factor) : IDiscount
    {
        public int Apply(int price) => Utils.CalcDiscountPrice(other?.Apply(price) ?? price, factor);

        public bool Matches(IBuyable buyable) => true;

        public string Format(LocalizationKey key) =>
            key.GetLocalized((1 - factor).ToString("0%", System.Globalization.CultureInfo.InvariantCulture));
    }
}
