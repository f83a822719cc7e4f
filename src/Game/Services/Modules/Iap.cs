using System.Globalization;
using System.Text.RegularExpressions;
using Duskroll.Engine.Platform;
using Duskroll.Engine.Storage;

namespace Duskroll.Services.Modules;

/// <summary>Sells for real money, through the system's store.</summary>
public static partial class Iap
{
    private const string PayingUserKey = "Kelvo.Iap.IsPayingUserCache";

    /// <summary>The store began to work, or can't.</summary>
    public static event Action<IapEvent> InitializedEvent
    {
        add => State.Initialized += value;
        remove => State.Initialized -= value;
    }

    /// <summary>What the player owns is known anew.</summary>
    public static event Action<IapEvent> ItemUpdateEvent
    {
        add => State.ItemUpdate += value;
        remove => State.ItemUpdate -= value;
    }

    public static event Action<Transaction> PurchaseEvent
    {
        add => State.Purchase += value;
        remove => State.Purchase -= value;
    }

    public static event Action<SubscriptionEvent> SubscriptionUpdateEvent
    {
        add => State.SubscriptionUpdate += value;
        remove => State.SubscriptionUpdate -= value;
    }

    public static event Action<ProductEvent> ConsumeEvent
    {
        add => State.Consume += value;
        remove => State.Consume -= value;
    }

    public enum TransactionError
    {
        None = 0,
        Cancel = 1,
        Fail = 2,
    }

    public static bool Initialized => State.IsReady;

    public static bool CanMakePayments => Ready && Library.IsAvailable;

    /// <summary>Who once paid on this device counts as paying before the store has answered, too.</summary>
    public static bool IsPayingUser
    {
        get
        {
            var preferences = Host.Current.Get<Preferences>();
            if (!Initialized)
                return preferences.Has(PayingUserKey);
            if (!Library.IsPayingUser)
                return false;
            preferences.Set(PayingUserKey, 1);
            preferences.Save();
            return true;
        }
    }

    private static Facade State => Host.Current.Get<Facade>();

    private static IBilling Library => AndroidBillingBinding.Library;

    private static bool Ready
    {
        get
        {
            if (!Initialized)
                Log.Error("The store for real money is used before it was set up");
            return Initialized;
        }
    }

    /// <summary>Starts the store with what is to be sold. Without a public key in the settings nothing is.</summary>
    public static void Initialize(IReadOnlyList<string> itemIds, IReadOnlyDictionary<string, string>? payload)
    {
        if (Initialized)
            return;
        State.Listen();
        if (IapData.Data.AndroidPublicKey.Trim() is not { Length: > 0 } key)
        {
            State.Fail("No public key is set");
            return;
        }
        AndroidBillingBinding.Instance?.Initialize(key, itemIds, itemIds);
        SetPayload(payload);
        PlayerProfile.PlayerIdChanged += UpdatePlayerId;
        UpdatePlayerId();
        State.IsReady = true;
    }

    public static void SetPayload(IReadOnlyDictionary<string, string>? payload) =>
        Library.SetPayload(payload ?? new Dictionary<string, string>());

    public static void Buy(
        string itemId, string placement, int quantity = 1, IReadOnlyDictionary<string, string>? analyticsParameters = null)
    {
        if (!Ready)
            return;
        if (quantity != 1)
            throw new ArgumentException("IAP Exception: Buying in quantity is not supported in Android!");
        Library.Buy(itemId, placement, analyticsParameters);
    }

    public static void BuySubscription(
        string itemId, string placement, IReadOnlyList<string>? subscriptionIdsToReplace = null,
        IReadOnlyDictionary<string, string>? analyticsParameters = null)
    {
        if (Ready)
            Library.BuySubscription(itemId, placement, subscriptionIdsToReplace, analyticsParameters);
    }

    public static void ConsumeItem(string itemId)
    {
        if (Ready)
            Library.Consume(itemId);
    }

    /// <summary>Ends in <see cref="ItemUpdateEvent"/>.</summary>
    public static void UpdateItems()
    {
        if (Ready)
            Library.UpdatePurchases();
    }

    public static void UpdateSubscription() => Library.UpdatePurchases();

    public static void UpdateProducts()
    {
        if (Ready)
            Library.UpdateProducts();
    }

    [Unused]
    public static void ResetSubscriptionExpirations()
    {
        if (Ready)
            Library.ResetSubscriptionExpirations();
    }

    [Unused]
    public static void MarkAsPayingUser()
    {
        if (!IsPayingUser)
            Library.MarkAsPayingUser();
    }

    public static bool HasProduct(string itemId) => Library.GetPurchase(itemId) != "";

    [Unused]
    public static IReadOnlyList<ProductInfo>? GetProductsList() => Ready ? AndroidBillingBinding.GetProductsList() : null;

    /// <summary>The price as the store writes it; with a discount in percent, the price that it was lowered from. None for what
    /// the store doesn't know.</summary>
    public static string? GetItemPrice(string itemId, int percent = 0)
    {
        if (!Ready)
            return "";
        if (AndroidBillingBinding.GetProduct(itemId) is not { } product)
        {
            Log.Error($"The store for real money doesn't know {itemId}");
            return null;
        }
        if (percent == 0)
            return product.Price;
        var price = long.Parse(product.MicrosPrice, CultureInfo.InvariantCulture) / 1_000_000m / (1 - percent / 100m);
        var rounded = Math.Round(price, product.Price.Contains('.') ? 2 : 0, MidpointRounding.ToEven);
        return Amount().Replace(product.Price, rounded.ToString(CultureInfo.CurrentCulture));
    }

    private static void UpdatePlayerId()
    {
        if (PlayerProfile.PlayerId is { Length: > 0 } id)
            Library.SetPlayerId(id);
    }

    [GeneratedRegex("[0-9]+(?:[.|,]?[0-9]+)*")]
    private static partial Regex Amount();

    public class IapEvent
    {
        public bool Success;
        public string? ErrorMessage;
    }

    public class ProductEvent : IapEvent
    {
        public string ProductSku = "";
    }

    public sealed class Transaction : ProductEvent
    {
        /// <summary>The store's own number of the order.</summary>
        public string Id = "";
        public int Quantity;
        public TransactionError Error;
        public bool IsSubscription;
        public DateTime SubscriptionExpiration;
    }

    public sealed class SubscriptionEvent
    {
        public string Sku = "";
        public DateTime Expiration;

        public bool IsActive => Expiration > AppDateTime.UtcNow;
    }

    [Unused]
    public sealed record ProductInfo(string Name, string Sku, string Price)
    {
        public static ProductInfo? DeserializeProductInfo(string text)
        {
            if (text.Split(';') is [var name, var sku, var price, ..])
                return new(name, sku, price);
            Log.Warning($"A product that the store told of can't be read: {text}");
            return null;
        }
    }

    /// <summary>What the store says, as the game's shop wants to hear it.</summary>
    private sealed class Facade
    {
        private bool _listens;

        public event Action<IapEvent>? Initialized;

        public event Action<IapEvent>? ItemUpdate;

        public event Action<Transaction>? Purchase;

        public event Action<SubscriptionEvent>? SubscriptionUpdate;

        public event Action<ProductEvent>? Consume;

        public bool IsReady { get; set; }

        public void Fail(string reason)
        {
            Log.Info($"Nothing is sold for real money: {reason}");
            Initialized?.Invoke(new() { ErrorMessage = reason });
        }

        public void Listen()
        {
            if (_listens || AndroidBillingBinding.Instance is not { } binding)
                return;
            _listens = true;
            binding.OnBillingStarted += success => Initialized?.Invoke(new() { Success = success });
            binding.OnPurchasesUpdateFinished += success => ItemUpdate?.Invoke(new() { Success = success });
            binding.OnPurchaseFinished += Finish;
            binding.OnCancelProduct += sku => Purchase?.Invoke(new() { ProductSku = sku, Error = TransactionError.Cancel });
            binding.OnSubscriptionUpdated += info => SubscriptionUpdate?.Invoke(new() { Sku = info.Sku, Expiration = info.Expiration });
            binding.OnConsumeFinished += (sku, success) => Consume?.Invoke(new() { ProductSku = sku, Success = success });
        }

        private void Finish(AndroidBillingBinding.PurchaseInfo info, AndroidBillingBinding.PurchaseResult result)
        {
            var success = result == AndroidBillingBinding.PurchaseResult.SUCCESS;
            if (!success)
                Log.Warning($"A purchase of {info.Sku} ended with {result}");
            Purchase?.Invoke(new()
            {
                Success = success,
                ProductSku = info.Sku,
                Quantity = 1,
                Id = info.OrderId,
                IsSubscription = info.IsSubscription,
                SubscriptionExpiration = info.SubscriptionExpiration,
                ErrorMessage = success ? null : result.ToString(),
                Error = success ? TransactionError.None
                    : result == AndroidBillingBinding.PurchaseResult.USER_CANCELED ? TransactionError.Cancel
                    : TransactionError.Fail,
            });
        }
    }
}
