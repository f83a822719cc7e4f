using Duskroll.Data;
using Duskroll.Engine.Storage;
using Duskroll.Players;
using Duskroll.Services.Modules;
using Duskroll.Tracking;

namespace Duskroll.Shop;

// What is sold for real money, by the system's store. That one tells the account server of every payment, before it tells us.
public sealed partial class Store
{
    private const string RestoreNonceKey = "RestoreNonce";

    /// <summary>Paid, and not yet taken by their orders.</summary>
    private readonly List<Iap.Transaction> _succeededTransactions = [];

    private Dictionary<string, string> _iapPayload = [];
    private bool _initialized;
    private bool _ready;
    private bool _isRestoring;

    /// <summary>A restore of earlier purchases begins.</summary>
    public event Action? WillUpdateItems;

    /// <summary>What the player owns is known anew, or there is a reason why not.</summary>
    public event Action<string?>? ItemsUpdated;

    /// <summary>Whether this run can take real money at all.</summary>
    public bool CanMakePayments => _ready;

    /// <summary>The product of this id, or none.</summary>
    public IapId? FindIapId(string? id) => GameData.Current.Products.Find(product => product.ToString() == id);

    /// <summary>The price as the system's store writes it; with a discount in percent, the one that it was lowered from. Empty for what
    /// isn't sold.</summary>
    public string GetPrice(IapId? product, int percent = 0) =>
        _ready && product != null ? Iap.GetItemPrice(product.ToString(), percent) ?? "" : "";

    public bool HasLoaded(string id) => _ready && Iap.GetItemPrice(id) is { Length: > 0 };

    /// <summary>Has the system's store say again what was bought, also on other devices.</summary>
    public void UpdateItems()
    {
        WillUpdateItems?.Invoke();
        _isRestoring = _ready;
        var preferences = Host.Get<Preferences>();
        var nonce = preferences.GetInt(RestoreNonceKey) + 1;
        _iapPayload[RestoreNonceKey] = nonce.ToString(System.Globalization.CultureInfo.InvariantCulture);
        Iap.SetPayload(_iapPayload);
        preferences.Set(RestoreNonceKey, nonce);
        preferences.Save();
        var (hard, soft) = (_buyer?.HardCurrency ?? 0, _buyer?.SoftCurrency ?? 0);
        // What opens later tells by itself what was bought.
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
        // Why it can't is in the log already, and no fault: most machines have no such store.
        if (!opened.Success)
            return;
        _ready = Iap.CanMakePayments;
        App.UserProfile?.Touch();
        Iap.UpdateItems();
    }

    /// <summary>What is used up by buying it must not be owned, or it can't be bought again.</summary>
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
                FetchWhatWasBought(transaction);
            else if (!_succeededTransactions.Exists(known => known.Id == transaction.Id))
                _succeededTransactions.Add(transaction);
        }
        else if (order == null)
        {
            FetchWhatWasBought(transaction);
        }
        else
        {
            Log.Warning($"{transaction.ProductSku} wasn't bought: {transaction.ErrorMessage}");
            order.Fault(transaction.Error == Iap.TransactionError.Cancel ? OrderError.Canceled : OrderError.CurrencyNotAvailable, null);
            if (!HasLoaded(transaction.ProductSku))
                Iap.UpdateProducts();
        }
    }

    /// <summary>Nobody here waits for it, but the account server knows of it.</summary>
    private static void FetchWhatWasBought(Iap.Transaction transaction)
    {
        Log.Info($"The store tells of {transaction.ProductSku}, which nobody ordered in this run");
        App.ResyncServer();
    }

    /// <summary>What the system's store is told for its statistics.</summary>
    private static Dictionary<string, string>? GetAnalyticsData(IBuyable buyable) =>
        buyable is RemoteOfferData.Item ? new() { ["offer"] = "true" } : null;

    private bool IsSold(IapId? product) => _ready && product != null && FindIapId(product.ToString()) != null;

    private void AskForMoney(Order order)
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
