using System.Collections;
using Duskroll.Data;
using Duskroll.Garage;
using Duskroll.Players.Records;

namespace Duskroll.Shop;

// Confirmation of purchases by the player.
public sealed partial class Store
{
    /// <summary>The store's user interface. Without one, purchases need no confirmation.</summary>
    public interface IClerk
    {
        /// <summary>Shows the result of a payment with real money.</summary>
        void Confirm(Order order);

        /// <summary>Shows a blocking progress indicator. With a time in seconds, the text is the result and disappears after it.</summary>
        void ShowProgress(LocalizationKey words, float seconds = 0);

        /// <summary>Shows the contents of opened crates, which the player already has. With an activity they count twice.</summary>
        void ShowContents(IReadOnlyList<ChestRewards> opened, bool isDoubled = false);

        /// <summary>Shows a gift that the player already has, and the contents of its crates.</summary>
        void ShowGift(Email.Annex gift, List<ChestRewards> opened);

        /// <summary>Lets the player open these crates one after another. He already has the contents.</summary>
        void HandOut(List<ChestRewards> opened);

        /// <summary>Asks the player to confirm a payment. <paramref name="thing"/> may be empty; without <paramref name="content"/> the
        /// default question is used.</summary>
        void Ask(string thing, LocalizationKey? content, IReadOnlyList<Cost> costs, Action<bool> answered);
    }

    /// <summary>Items that are currently being bought, packs by their id. Prevents double purchases when a button is pressed
    /// repeatedly.</summary>
    private readonly HashSet<object> _underWay = [];

    /// <summary>Returns the price from which on a purchase has to be confirmed.</summary>
    public static int GetPopUpDisplayThreshold(Currency currency) => currency switch
    {
        Currency.Soft => 40_000,
        Currency.Hard => 40,
        Currency.TechPoints or Currency.GlobalTechPoints => 1000,
        _ => int.MaxValue,
    };

    public static bool ShouldDisplayPurchasePopUp(int cost, Currency currency) => cost >= GetPopUpDisplayThreshold(currency);

    [Unused]
    public bool ShouldDisplayPurchaseConfirmationPopUp(IBuyable buyable) =>
        ShouldDisplayPurchasePopUp(GetCostForBuyable(buyable), GetBestCurrencyForBuyable(buyable));

    /// <summary>Buys an item: asks for confirmation if necessary, and completes with the order when the server has accepted it. Buttons use
    /// this as <c>Run = () => App.Store.Purchase(tank)</c>. The task is cancelled when the player declines. It faults with an
    /// <see cref="OrderException"/> when the item can't be bought, and with a <see cref="TimeoutException"/> when the connection ends
    /// first.</summary>
    public Task<Order> Purchase(
        IBuyable buyable, string? placement = null, Currency currency = Currency.Unknown, int count = 1, bool alwaysAsks = false,
        LocalizationKey? question = null) =>
        new Operation<Order>(this, BuyAsked(buyable, placement, currency, count, alwaysAsks, question));

    /// <summary>Like <see cref="Purchase"/>, for windows that are a confirmation themselves.</summary>
    public Task<Order> PurchaseUnasked(IBuyable buyable, string? placement = null, Currency currency = Currency.Unknown) =>
        new Operation<Order>(this, BuyAsked(buyable, placement, currency, 1, alwaysAsks: false, question: null, isAnswered: true));

    /// <summary>Asks for confirmation of a payment that isn't an order, if the price is high or <paramref name="alwaysAsks"/> is set. The
    /// task is cancelled when the player declines.</summary>
    public Task ConfirmPurchase(int cost, Currency currency, bool alwaysAsks = false, LocalizationKey? question = null) =>
        new Operation(this, Confirm("", cost, currency, alwaysAsks, question, new Cost(currency, () => cost)));

    /// <summary>Like above, for a price that may change meanwhile: asks again when it has become higher, and not at all when it is zero.
    /// The result is the current price.</summary>
    public Task<int?> ConfirmPurchase(Func<int> cost, Currency currency, LocalizationKey question) =>
        new Operation<int?>(this, ConfirmLatest(cost, currency, question));

    private static IEnumerator ConfirmLatest(Func<int> cost, Currency currency, LocalizationKey question)
    {
        int asked;
        do
        {
            var price = asked = cost();
            if (price > 0)
                yield return Confirm("", price, currency, alwaysAsks: true, question, new Cost(currency, () => price));
        }
        while (cost() > asked);
        yield return cost();
    }

    private static IEnumerator Confirm(
        string thing, int price, Currency currency, bool alwaysAsks, LocalizationKey? question, params Cost[] costs)
    {
        if (alwaysAsks || ShouldDisplayPurchasePopUp(price, currency))
            yield return Ask(thing, question, costs);
    }

    private static IEnumerator Ask(string thing, LocalizationKey? question, params Cost[] costs)
    {
        if (Host.Current.Find<IClerk>() is not { } clerk)
            yield break;
        var answer = new ActionTask<bool>();
        clerk.Ask(thing, question, costs, answer.Complete);
        yield return answer;
        if (!answer.Result)
            throw new OperationCanceledException();
    }

    /// <summary>Returns the item's name for players; may be empty.</summary>
    public static string NameOf(IBuyable buyable, int count = 1)
    {
        var name = buyable switch
        {
            TankData.Item.BuyablePartUpgrade upgrade =>
                $"{upgrade.Part.Title} · {Garage.Texts.Level.GetLocalized($"{upgrade.Level + 1}")}",
            TankData.Item.BuyableTechTreeUpgrade upgrade => TechTreeUtils.GetTitle(upgrade.Node),
            BuyablePackData.Item pack => pack.OriginalTitle,
            ITitled thing => thing.Title,
            _ => "",
        };
        return count > 1 && name.Length > 0 ? $"{name} ×{count}" : name;
    }

    private IEnumerator BuyAsked(
        IBuyable buyable, string? placement, Currency currency, int count, bool alwaysAsks, LocalizationKey? question,
        bool isAnswered = false)
    {
        CurrencyValue price;
        Currency paidIn;
        do
        {
            if (CanBuy(buyable, currency, out var reason, count) is not OrderError.None and var error)
                throw new OrderException(error, reason);
            var info = GetBuyableInfo(buyable);
            paidIn = currency == Currency.Unknown ? GetCurrency(buyable, info) : currency;
            price = GetPrice(buyable, info, paidIn);
            if (!isAnswered)
                yield return Confirm(
                    NameOf(buyable, count), price.Value * count, paidIn, alwaysAsks || GetExtraTokens(buyable, paidIn) > 0, question,
                    [.. Split(buyable, info, paidIn, price, count)]);
        }
        // A sale may have ended while the player was deciding.
        while (GetPrice(buyable, GetBuyableInfo(buyable), paidIn).Value > price.Value);
        object key = buyable is BuyablePackData.Item pack ? pack.UniqueId : buyable;
        if (!_underWay.Add(key))
            throw new OrderException(OrderError.ClaimablePending, null);
        try
        {
            var order = Buy(buyable, currency, placement, false, count);
            var bought = order.WaitBought();
            yield return bought;
            bought.Rethrow();
            if (order.Answer is { } answer)
            {
                yield return answer;
                if (answer.IsFaulted)
                    throw answer.Exception!;
                if (order.UniqueId == default)
                    throw new OrderException(OrderError.Refused, null);
            }
            yield return order;
        }
        finally
        {
            _underWay.Remove(key);
        }
    }

    /// <summary>Splits the price by currency. A tank's own points are used before the points for any tank.</summary>
    private static IEnumerable<Cost> Split(IBuyable buyable, BuyableInfo info, Currency currency, CurrencyValue price, int count)
    {
        if (currency == Currency.TechPoints && buyable is TankData.Item.BuyableTechTreeUpgrade upgrade)
        {
            var own = Math.Clamp(upgrade.Tank.TechPoints, 0, price.Value);
            if (own > 0)
                yield return new Cost(Currency.TechPoints, () => own);
            if (price.Value > own)
                yield return new Cost(Currency.GlobalTechPoints, () => price.Value - own);
            yield break;
        }
        yield return new Cost(currency, () => price.Value * count, price.Value < price.OriginalValue ? price.OriginalValue * count : null)
        {
            Icon = FindToken(info)?.Thumbnail,
        };
        if (GetExtraTokens(buyable, currency) is > 0 and var tokens)
            yield return new Cost(Currency.MilitaryToken, () => tokens);
    }

    /// <summary>A part of a price. The amount may change while it is shown.</summary>
    public sealed record Cost(Currency Currency, Func<int> Amount, int? Before = null)
    {
        /// <summary>Icon for currencies that have several kinds.</summary>
        public Picture? Icon { get; init; }
    }

    /// <summary>Refusals and lost connections are shown to the player and not logged.</summary>
    private sealed class Operation(Component owner, IEnumerator steps) : CoroutineTask(owner, steps)
    {
        protected override bool ShouldObserveException(Exception error) =>
            error is not (OrderException or TimeoutException) && base.ShouldObserveException(error);
    }

    private sealed class Operation<T>(Component owner, IEnumerator steps) : CoroutineTask<T>(owner, steps)
    {
        protected override bool ShouldObserveException(Exception error) =>
            error is not (OrderException or TimeoutException) && base.ShouldObserveException(error);
    }
}
