using static Duskroll.Engine.Platform.IBilling;

namespace Duskroll.Engine.Platform;

/// A store without money, for trying purchases out. The next purchases end as told; others succeed.
public sealed class ScriptedBilling(params Product[] products) : IBilling
{
    private readonly List<Purchase> _purchases = [];
    private int _orders;

    public Queue<PurchaseOutcome> Outcomes { get; } = new();

    public bool IsAvailable => true;

    public IReadOnlyList<Purchase> Purchases => _purchases;

    public Product? Find(string id) => products.FirstOrDefault(p => p.Id == id);

    public void Buy(string id, Action<PurchaseOutcome, Purchase?> ended)
    {
        var outcome = Find(id) == null ? PurchaseOutcome.NoSuchProduct
            : _purchases.Exists(p => p.Id == id) ? PurchaseOutcome.OwnedAlready
            : Outcomes.TryDequeue(out var told) ? told
            : PurchaseOutcome.Bought;
        if (outcome != PurchaseOutcome.Bought)
        {
            ended(outcome, null);
            return;
        }
        var purchase = new Purchase(id, $"order-{++_orders}", $"token-{_orders}");
        _purchases.Add(purchase);
        ended(outcome, purchase);
    }

    public void Consume(string id, Action<bool> ended) => ended(_purchases.RemoveAll(p => p.Id == id) > 0);
}
