namespace Duskroll.Engine.Platform;

/// <summary>The system's store for real money, as its library speaks: an answer is a text with ";" between its fields, and what
/// comes of a call is told later.</summary>
public interface IBilling
{
    /// <summary>The name of a message and its text, on the host's thread.</summary>
    event Action<string, string>? Told;

    bool IsAvailable { get; }

    bool IsPayingUser { get; }

    /// <summary>Ends in "onBillingStarted".</summary>
    void Start(string publicKey, IReadOnlyList<string> products, IReadOnlyList<string> validatedProducts);

    void SetPayload(IReadOnlyDictionary<string, string> payload);

    void SetPlayerId(string playerId);

    void MarkAsPayingUser();

    /// <summary>Ends in "onPurchaseFinished" or "onCancelProduct".</summary>
    void Buy(string product, string placement, IReadOnlyDictionary<string, string>? parameters);

    void BuySubscription(
        string product, string placement, IReadOnlyList<string>? replaced, IReadOnlyDictionary<string, string>? parameters);

    /// <summary>Uses up a purchase, so that the product can be bought again. Ends in "onConsumeFinished".</summary>
    void Consume(string product);

    /// <summary>Reports subscriptions again, then ends in "onPurchasesUpdateFinished".</summary>
    void UpdatePurchases();

    /// <summary>Ends in "onProductsUpdateFinished".</summary>
    void UpdateProducts();

    void ResetSubscriptionExpirations();

    /// <summary>Name, id, price as the store writes it, currency, and price in millionths; empty when it isn't on sale.</summary>
    string GetProduct(string product);

    /// <summary>Name, id and price of each, with "|" between them.</summary>
    string GetProducts();

    /// <summary>Id, order and token; empty when it isn't owned.</summary>
    string GetPurchase(string product);
}
