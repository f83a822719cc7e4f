using Duskroll.Data;
using Duskroll.Services.Modules;

namespace Duskroll.Shop;

// What is sold for real money.
public sealed partial class Store
{
    /// Paid, and not yet taken by their orders.
    private readonly List<Iap.Transaction> _succeededTransactions = [];

    private bool _ready;

    /// The product of this id, or none.
    public IapId? FindIapId(string? id) => GameData.Current.Products.Find(product => product.ToString() == id);

    private bool IsSold(IapId? product) => _ready && product != null && FindIapId(product.ToString()) != null;

    private void AskForMoney(Order order)
    {
        var product = order.Info!.Value.IapId!;
        if (product.Type == IapId.IapType.Subscription)
            Iap.BuySubscription(product.ToString(), order.Placement ?? "");
        else
            Iap.Buy(product.ToString(), order.Placement ?? "");
    }

    private bool TakeTransaction(IapId? product)
    {
        var paid = _succeededTransactions.FindIndex(transaction => transaction.ProductSku == product?.ToString());
        if (paid < 0)
            return false;
        _succeededTransactions.RemoveAt(paid);
        return true;
    }
}
