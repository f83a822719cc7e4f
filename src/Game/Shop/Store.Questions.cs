using System.Collections;
using Duskroll.Data;
using Duskroll.Garage;
using Duskroll.Players.Records;

namespace Duskroll.Shop;

// Before much is spent the player is asked.
public sealed partial class Store
{
    /// <summary>Speaks to the player. A run without one buys unasked.</summary>
    public interface IClerk
    {
        /// <summary>Something was paid with real money, or wasn't.</summary>
        void Confirm(Order order);

        /// <summary>Nothing else can be done while these words stand there. With a time they are the outcome, and go by
        /// themselves.</summary>
        void ShowProgress(LocalizationKey words, float seconds = 0);

        /// <summary>These crates were opened for the player, and their contents are his. With an activity he gets all of it once
        /// more.</summary>
        void ShowContents(IReadOnlyList<ChestRewards> opened, bool isDoubled = false);

        /// <summary>The player opens these himself, one after the other. Their contents are his.</summary>
        void HandOut(List<ChestRewards> opened);

        /// <summary>Asks whether all of this is to be paid for the thing, which may have no name. Without a text of its own it is the
        /// usual question.</summary>
        void Ask(string thing, LocalizationKey? content, IReadOnlyList<Cost> costs, Action<bool> answered);
    }

    /// <summary>What is being paid, packs by their id. However often a price is pressed, it is one order at a time.</summary>
    private readonly HashSet<object> _underWay = [];

    /// <summary>From this price on a purchase has to be confirmed.</summary>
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

    /// <summary>All that a button does which sells something: <c>Run = () => App.Store.Purchase(tank)</c>. Asks when much is spent, or
    /// always; orders; and ends when the server has agreed, with the order. It is cancelled when the player thinks better of it
    /// or the line breaks, and else tells with an <see cref="OrderException"/> what stands in the way.</summary>
    public Task<Order> Purchase(
        IBuyable buyable, string? placement = null, Currency currency = Currency.Unknown, int count = 1, bool alwaysAsks = false,
        LocalizationKey? question = null) =>
        new Operation<Order>(this, BuyAsked(buyable, placement, currency, count, alwaysAsks, question));

    /// <summary>The same for a window that is the question itself.</summary>
    public Task<Order> PurchaseUnasked(IBuyable buyable, string? placement = null, Currency currency = Currency.Unknown) =>
        new Operation<Order>(this, BuyAsked(buyable, placement, currency, 1, alwaysAsks: false, question: null, isAnswered: true));

    /// <summary>Asks before something is paid that is no order, when it costs much, or always. The task is cancelled when the player
    /// thinks better of it.</summary>
    public Task ConfirmPurchase(int cost, Currency currency, bool alwaysAsks = false, LocalizationKey? question = null) =>
        new Operation(this, Confirm("", cost, currency, alwaysAsks, question, new Cost(currency, () => cost)));

    /// <summary>The same for a price that can change while he thinks: of a higher one he is asked again, of none not at all. Ends with what
    /// it costs now, which may be nothing.</summary>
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

    /// <summary>What the player calls it, if it has a name.</summary>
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
                    NameOf(buyable, count), price.Value * count, paidIn, alwaysAsks || GetTokensBeside(buyable, paidIn) > 0, question,
                    [.. Split(buyable, info, paidIn, price, count)]);
        }
        // A sale may have ended while he thought.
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
                    throw new OperationCanceledException();
                if (order.UniqueId == default)
                    throw new OrderException(OrderError.Canceled, null);
            }
            yield return order;
        }
        finally
        {
            _underWay.Remove(key);
        }
    }

    /// <summary>What is paid, each kind of money for itself. A tank's own points go before those for all tanks.</summary>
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
        if (GetTokensBeside(buyable, currency) is > 0 and var tokens)
            yield return new Cost(Currency.MilitaryToken, () => tokens);
    }

    /// <summary>A part of a price. It may change while it is seen.</summary>
    public sealed record Cost(Currency Currency, Func<int> Amount, int? Before = null)
    {
        /// <summary>For a currency that has several kinds.</summary>
        public Picture? Icon { get; init; }
    }

    /// <summary>What players are told about, not the log.</summary>
    private sealed class Operation(Component owner, IEnumerator steps) : CoroutineTask(owner, steps)
    {
        protected override bool ShouldObserveException(Exception error) =>
            error is not OrderException && base.ShouldObserveException(error);
    }

    private sealed class Operation<T>(Component owner, IEnumerator steps) : CoroutineTask<T>(owner, steps)
    {
        protected override bool ShouldObserveException(Exception error) =>
            error is not OrderException && base.ShouldObserveException(error);
    }
}
