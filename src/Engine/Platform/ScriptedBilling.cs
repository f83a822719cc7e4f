namespace Duskroll.Engine.Platform;

/// <summary>A billing library without money, for trying out purchases. Purchases succeed unless <see cref="Outcomes"/> says otherwise.
/// Results are reported in the next frame, as a real store reports them later.</summary>
public sealed class ScriptedBilling(Host host, params ScriptedBilling.Product[] products) : IBilling
{
    private static readonly TimeSpan _month = TimeSpan.FromDays(30);

    private readonly Dictionary<string, Purchase> _purchases = [];
    private int _orders;

    public event Action<string, string>? Told;

    /// <summary>Called before a purchase is completed, so that the account server can record or reject it. The callback may be called
    /// later, on the host's thread.</summary>
    public Action<string, Purchase, Action<bool>>? Buying { get; set; }

    /// <summary>The store's payment dialog; without it every purchase is paid.</summary>
    public Action<Product, Action<bool>>? Page { get; set; }

    /// <summary>Results of the next purchases, in the store's terms: "USER_CANCELED", "FAILED".</summary>
    public Queue<string> Outcomes { get; } = new();

    [ForTests]
    public IReadOnlyCollection<string> Owned => _purchases.Keys;

    public bool IsAvailable { get; set; } = true;

    public bool IsPayingUser { get; private set; }

    public void Start(string publicKey, IReadOnlyList<string> products, IReadOnlyList<string> validatedProducts) =>
        Say("onBillingStarted", "True");

    public void SetPayload(IReadOnlyDictionary<string, string> payload)
    {
    }

    public void SetPlayerId(string playerId)
    {
    }

    public void MarkAsPayingUser() => IsPayingUser = true;

    public void Buy(string product, string placement, IReadOnlyDictionary<string, string>? parameters) => Buy(product, null);

    public void BuySubscription(
        string product, string placement, IReadOnlyList<string>? replaced, IReadOnlyDictionary<string, string>? parameters)
    {
        foreach (var old in replaced ?? [])
            _purchases.Remove(old);
        Buy(product, host.Clock.UtcNow + (products.FirstOrDefault(p => p.Id == product)?.Subscription ?? _month));
    }

    public void Consume(string product) => Say("onConsumeFinished", $"{product};{_purchases.Remove(product)}");

    public void UpdatePurchases()
    {
        foreach (var (product, purchase) in _purchases)
        {
            if (purchase.Expiration is { } expiration)
                Say("onSubscriptionExpirationUpdated", $"{product};{purchase.OrderId};{purchase.Token};{Milliseconds(expiration)}");
        }
        Say("onPurchasesUpdateFinished", "True");
    }

    public void UpdateProducts() => Say("onProductsUpdateFinished", "True");

    public void ResetSubscriptionExpirations()
    {
    }

    public string GetProduct(string product) =>
        products.FirstOrDefault(p => p.Id == product) is { } found
            ? FormattableString.Invariant($"{found.Name};{found.Id};{found.Price};{found.Currency};{found.MicrosPrice}")
            : "";

    public string GetProducts() => string.Join('|', products.Select(p => $"{p.Name};{p.Id};{p.Price}"));

    public string GetPurchase(string product) =>
        _purchases.TryGetValue(product, out var purchase) ? $"{product};{purchase.OrderId};{purchase.Token}" : "";

    /// <summary>Raises a message in the next frame.</summary>
    public void Say(string message, string text) => host.Post(() => Told?.Invoke(message, text));

    private void Buy(string product, DateTime? expiration)
    {
        var purchase = new Purchase($"order-{++_orders}", $"token-{_orders}", expiration);
        var outcome = GetProduct(product) == "" ? "SKU_INVALID"
            : _purchases.ContainsKey(product) ? "PRODUCT_ALREADY_OWNED"
            : Outcomes.TryDequeue(out var told) ? told
            : "SUCCESS";
        if (outcome == "SUCCESS" && Page != null)
            Page(products.First(p => p.Id == product), isPaid => Pay(product, purchase, isPaid ? outcome : "USER_CANCELED"));
        else
            Pay(product, purchase, outcome);
    }

    private void Pay(string product, Purchase purchase, string outcome)
    {
        if (outcome == "SUCCESS" && Buying != null)
            Buying(product, purchase, isTaken => End(product, purchase, isTaken ? outcome : "FAILED"));
        else
            End(product, purchase, outcome);
    }

    private void End(string product, Purchase purchase, string outcome)
    {
        if (outcome == "SUCCESS")
        {
            _purchases[product] = purchase;
            IsPayingUser = true;
        }
        Say(
            "onPurchaseFinished",
            $"{product};{purchase.OrderId};{purchase.Token};{purchase.Expiration != null};"
            + $"{(purchase.Expiration is { } end ? Milliseconds(end) : 0)};{outcome}");
    }

    private static long Milliseconds(DateTime time) => new DateTimeOffset(time).ToUnixTimeMilliseconds();

    /// <summary><c>MicrosPrice</c> is the price in millionths of the currency. Subscriptions last a month by default.</summary>
    public sealed record Product(string Id, string Name, string Price, string Currency, long MicrosPrice, TimeSpan? Subscription = null);

    public sealed record Purchase(string OrderId, string Token, DateTime? Expiration);
}
