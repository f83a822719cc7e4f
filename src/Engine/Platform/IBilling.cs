namespace Duskroll.Engine.Platform;

/// <summary>The system's billing library. It answers with strings whose fields are separated by ";", and reports results as
/// messages.</summary>
public interface IBilling
{
    /// <summary>Raised on the host's thread with a message's name and text.</summary>
    event Action<string, string>? Told;

    bool IsAvailable { get; }

    bool IsPayingUser { get; }

    /// <summary>Ends with the message "onBillingStarted".</summary>
    void Start(string publicKey, IReadOnlyList<string> products, IReadOnlyList<string> validatedProducts);

    void SetPayload(IReadOnlyDictionary<string, string> payload);

    void SetPlayerId(string playerId);

    void MarkAsPayingUser();

    /// <summary>Ends with "onPurchaseFinished" or "onCancelProduct".</summary>
    void Buy(string product, string placement, IReadOnlyDictionary<string, string>? parameters);

    void BuySubscription(
        string product, string placement, IReadOnlyList<string>? replaced, IReadOnlyDictionary<string, string>? parameters);

    /// <summary>Consumes a purchase, so that the product can be bought again. Ends with "onConsumeFinished".</summary>
    void Consume(string product);

    /// <summary>Reports all subscriptions again, then ends with "onPurchasesUpdateFinished".</summary>
    void UpdatePurchases();

    /// <summary>Ends with "onProductsUpdateFinished".</summary>
    void UpdateProducts();

    void ResetSubscriptionExpirations();

    /// <summary>Name, id, formatted price, currency, and price in millionths; empty when the product isn't on sale.</summary>
    string GetProduct(string product);

    /// <summary>Name, id and price of all products, separated by "|".</summary>
    string GetProducts();

    /// <summary>Product id, order id and token; empty when the product isn't owned.</summary>
    string GetPurchase(string product);
}
