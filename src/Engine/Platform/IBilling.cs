namespace Duskroll.Engine.Platform;

/// The system's store for real money, as its library speaks: an answer is a text with ";" between its fields, and what
/// comes of a call is told later.
public interface IBilling
{
    /// The name of a message and its text, on the host's thread.
    event Action<string, string>? Told;

    bool IsAvailable { get; }

    bool IsPayingUser { get; }

    /// Ends in "onBillingStarted".
    void Start(string publicKey, IReadOnlyList<string> products, IReadOnlyList<string> validatedProducts);

    void SetPayload(IReadOnlyDictionary<string, string> payload);

    void SetPlayerId(string playerId);

    void MarkAsPayingUser();

    /// Ends in "onPurchaseFinished" or "onCancelProduct".
    void Buy(string product, string placement, IReadOnlyDictionary<string, string>? parameters);

    void BuySubscription(string product, string placement, IReadOnlyList<string>? replaced, IReadOnlyDictionary<string, string>? parameters);

    /// Uses up a purchase, so that the product can be bought again. Ends in "onConsumeFinished".
    void Consume(string product);

    /// Reports subscriptions again, then ends in "onPurchasesUpdateFinished".
    void UpdatePurchases();

    /// Ends in "onProductsUpdateFinished".
    void UpdateProducts();

    void ResetSubscriptionExpirations();

    /// Name, id, price as the store writes it, currency, and price in millionths; empty when it isn't on sale.
    string GetProduct(string product);

    /// Name, id and price of each, with "|" between them.
    string GetProducts();

    /// Id, order and token; empty when it isn't owned.
    string GetPurchase(string product);
}
