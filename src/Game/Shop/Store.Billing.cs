using Duskroll.Data;
using Duskroll.Engine.Storage;
using Duskroll.Players;
using Duskroll.Services.Modules;
using Duskroll.Tracking;

namespace Duskroll.Shop;

// In-app purchases with the platform's store. That store reports each payment to the account server before it reports it here.
public sealed partial class Store
{
    private const string RestoreNonceKey = "RestoreNonce";

    /// <summary>Payments that haven't been assigned to their orders yet.</summary>
    private readonly List<Iap.Transaction> _succeededTransactions = [];

    private Dictionary<string, string> _iapPayload = [];
    private bool _initialized;
    private bool _ready;
    private bool _isRestoring;

    /// <summary>Raised when restoring purchases begins.</summary>
    public event Action? WillUpdateItems;

    /// <summary>Raised when the player's purchases have been updated, with an error message or null.</summary>
    public event Action<string?>? ItemsUpdated;

    /// <summary>True when this device can take payments with real money.</summary>
    public bool CanMakePayments => _ready;

    /// <summary>Finds a product by its id on this platform; null when there is none.</summary>
    public IapId? FindIapId(string? id) => GameData.Current.Products.Find(product => product.ToString() == id);

    /// <summary>Returns a product's price as formatted by the platform's store; empty when it isn't sold. With a discount in percent,
    /// returns the original price instead.</summary>
    public string GetPrice(IapId? product, int percent = 0) =>
        _ready && product != null ? Iap.GetItemPrice(product.ToString(), percent) ?? "" : "";

    public bool HasLoaded(string id) => _ready && Iap.GetItemPrice(id) is { Length: > 0 };

    /// <summary>Restores purchases, including those from other devices.</summary>
    public void UpdateItems()
    {
        WillUpdateItems?.Invoke();
        _isRestoring = _ready;
        var preferences = Host.Get<Preferences>();
        var nonce = preferences.GetInt(RestoreNonceKey) + 1;
        _iapPayload[RestoreNonceKey] = nonce.ToString(System.Globalization.CultureInfo.InvariantCulture);
        Iap.SetPayload(_iapPayload);
        preferences.Set(RestoreNonceKey, nonce);
        // The store must not see the same number twice.
        preferences.Save();
        var (hard, soft) = (_buyer?.HardCurrency ?? 0, _buyer?.SoftCurrency ?? 0);
        // When the store isn't ready yet, it will report the purchases once it is.
        if (_ready)
            Iap.UpdateItems();
        if (_buyer is not { } buyer)
            return;
        Analytics.CurrencyVariation(Currency.Hard, "Refund", buyer.HardCurrency - hard, buyer.HardCurrency);
        Analytics.CurrencyVariation(Currency.Soft, "Refund", buyer.SoftCurrency - soft, buyer.SoftCurrency);
    }

    private void OpenBilling(Dictionary<string, string> payload)
    {
        _iapPayload = payload;
        if (!_initialized)
        {
            _initialized = true;
            Iap.InitializedEvent += IapInitializedEvent;
            Iap.ItemUpdateEvent += IapItemUpdateEvent;
            Iap.PurchaseEvent += IapPurchaseEvent;
        }
        if (Iap.Initialized)
            Iap.SetPayload(payload);
        else
            Iap.Initialize([.. GameData.Current.Products.Select(product => product.ToString()).Where(id => id != "")], payload);
    }

    private void IapInitializedEvent(Iap.IapEvent opened)
    {
        // Not an error, since most desktops have no such store. The reason has been logged.
        if (!opened.Success)
            return;
        _ready = Iap.CanMakePayments;
        App.UserProfile?.Touch();
        Iap.UpdateItems();
    }

    /// <summary>Consumes all consumable products: owned ones can't be bought again.</summary>
    private void IapItemUpdateEvent(Iap.IapEvent updated)
    {
        ItemsUpdated?.Invoke(updated.ErrorMessage);
        if (_isRestoring)
        {
            var words = App.CommonLocalizedTexts.ProccessingKeys;
            Host.Find<IClerk>()?.ShowProgress(string.IsNullOrEmpty(updated.ErrorMessage) ? words.Done : words.Error, 1);
            App.ResyncServer();
        }
        _isRestoring = false;
        if (!updated.Success)
            return;
        foreach (var product in GameData.Current.Products)
        {
            if (product.Type == IapId.IapType.Consumable && Iap.HasProduct(product.ToString()))
                Iap.ConsumeItem(product.ToString());
        }
    }

    private void IapPurchaseEvent(Iap.Transaction transaction)
    {
        var order = _buyer?.Orders.FirstOrDefault(order =>
            order is { State: OrderState.WaitingPayment, Currency: Currency.Iap }
                && order.Info?.IapId?.ToString() == transaction.ProductSku);
        if (transaction.Success)
        {
            if (FindIapId(transaction.ProductSku) is { Type: IapId.IapType.Consumable })
                Iap.ConsumeItem(transaction.ProductSku);
            if (order == null)
                ResyncUnorderedPurchase(transaction);
            else if (!_succeededTransactions.Exists(known => known.Id == transaction.Id))
                _succeededTransactions.Add(transaction);
        }
        else if (order == null)
        {
            ResyncUnorderedPurchase(transaction);
        }
        else
        {
            Log.Warning($"The purchase of {transaction.ProductSku} failed: {transaction.ErrorMessage}");
            order.Fault(transaction.Error == Iap.TransactionError.Cancel ? OrderError.Canceled : OrderError.CurrencyNotAvailable, null);
            if (!HasLoaded(transaction.ProductSku))
                Iap.UpdateProducts();
        }
    }

    /// <summary>Reloads the profile for a payment without a local order, since the account server has recorded it.</summary>
    private static void ResyncUnorderedPurchase(Iap.Transaction transaction)
    {
        Log.Info($"A transaction for {transaction.ProductSku} has no order in this run: reloading the profile");
        App.ResyncServer();
    }

    /// <summary>Parameters for the platform store's analytics.</summary>
    private static Dictionary<string, string>? GetAnalyticsData(IBuyable buyable) =>
        buyable is RemoteOfferData.Item ? new() { ["offer"] = "true" } : null;

    private bool IsSold(IapId? product) => _ready && product != null && FindIapId(product.ToString()) != null;

    private void StartPayment(Order order)
    {
        var product = order.Info!.Value.IapId!;
        if (product.Type == IapId.IapType.Subscription)
            Iap.BuySubscription(product.ToString(), order.Placement ?? "");
        else
            Iap.Buy(product.ToString(), order.Placement ?? "", quantity: 1, GetAnalyticsData(order.Buyable));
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
