/*
 * Acts as a store in which nothing can be bought. Requests that end with a message still raise it,
 * marked as failed, so that callers waiting for the end of a request aren't left hanging. The
 * messages are raised during the call itself, so a handler must be attached to Told beforehand.
 */
namespace Duskroll.Engine.Platform;

public sealed class NoBilling : IBilling
{
    public event Action<string, string>? Told;

    public bool IsAvailable => false;

    public bool IsPayingUser => false;

    public void Start(string publicKey, IReadOnlyList<string> products, IReadOnlyList<string> validatedProducts) =>
        Told?.Invoke("onBillingStarted", "False");

    public void SetPayload(IReadOnlyDictionary<string, string> payload)
    {
    }

    public void SetPlayerId(string playerId)
    {
    }

    public void MarkAsPayingUser()
    {
    }

    public void Buy(string product, string placement, IReadOnlyDictionary<string, string>? parameters) => Refuse(product);

    public void BuySubscription(
        string product, string placement, IReadOnlyList<string>? replaced, IReadOnlyDictionary<string, string>? parameters) =>
        Refuse(product);

    public void Consume(string product) => Told?.Invoke("onConsumeFinished", $"{product};False");

    public void UpdatePurchases() => Told?.Invoke("onPurchasesUpdateFinished", "False");

    public void UpdateProducts() => Told?.Invoke("onProductsUpdateFinished", "False");

    public void ResetSubscriptionExpirations()
    {
    }

    public string GetProduct(string product) => "";

    public string GetProducts() => "";

    public string GetPurchase(string product) => "";

    /// <summary>
    /// Has the same six fields as a successful purchase: product, order id, token, whether it
    /// expires, expiration in milliseconds, and outcome. For "gems" the text is
    /// "gems;;;False;0;FAILED".
    /// </summary>
    private void Refuse(string product) => Told?.Invoke("onPurchaseFinished", $"{product};;;False;0;FAILED");
}
