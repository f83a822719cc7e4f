using static Duskroll.Engine.Platform.IBilling;

namespace Duskroll.Engine.Platform;

public sealed class NoBilling : IBilling
{
    public bool IsAvailable => false;

    public IReadOnlyList<Purchase> Purchases => [];

    public Product? Find(string id) => null;

    public void Buy(string id, Action<PurchaseOutcome, Purchase?> ended) => ended(PurchaseOutcome.Failed, null);

    public void Consume(string id, Action<bool> ended) => ended(false);
}
