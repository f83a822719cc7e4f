namespace Duskroll.Engine.Platform;

/// The system's store for real money. Answers come on the host's thread, some of them inside the call.
public interface IBilling
{
    bool IsAvailable { get; }

    /// What is owned and not yet used up.
    IReadOnlyList<Purchase> Purchases { get; }

    /// A product on sale, or none of this id.
    Product? Find(string id);

    void Buy(string id, Action<PurchaseOutcome, Purchase?> ended);

    /// Uses up a purchase, so that the product can be bought again.
    void Consume(string id, Action<bool> ended);

    /// The price as the store writes it, and in millionths of its currency.
    sealed record Product(string Id, string Name, string Price, string Currency, long MicrosPrice);

    sealed record Purchase(string Id, string OrderId, string Token, DateTime? Expiration = null);

    enum PurchaseOutcome { Bought, NoSuchProduct, Failed, OwnedAlready, ReceiptRefused, Cancelled }
}
