/*
 * Forwards purchase calls to the billing library and translates the library's answers into the
 * events of this class. Initialize has to come first: it subscribes to the binding, checks the
 * public key, hands over products, payload and player id, and then sets IsReady, which the Ready
 * check of most calls depends on. Results don't come back from Buy or UpdateItems but later
 * through the events, which the nested Facade raises. The current host holds that Facade, so the
 * handlers and the ready flag belong to the host.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Duskroll.Engine.Platform;
using Duskroll.Engine.Storage;

namespace Duskroll.Services.Modules;

/// <summary>In-app purchases with the platform's store.</summary>
public static partial class Iap
{
    /// <summary>
    /// Only the presence of this key counts; the stored number isn't read. Renaming it would make
    /// known payers look new until the store is ready.
    /// </summary>
    private const string PayingUserKey = "Kelvo.Iap.IsPayingUserCache";

    /// <summary>Raised when the store is ready or has failed to start.</summary>
    public static event Action<IapEvent> InitializedEvent
    {
        add => State.Initialized += value;
        remove => State.Initialized -= value;
    }

    /// <summary>Raised when the player's purchases have been updated.</summary>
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

    /// <summary>Until the store is ready, this is the value of the last run.</summary>
    public static bool IsPayingUser
    {
        get
        {
            var preferences = Host.Current.Get<Preferences>();
            if (!Initialized)
                return preferences.Has(PayingUserKey);
            if (!Library.IsPayingUser)
                return false;
            // Remembers the answer for the next start, when it is needed before the store is
            // ready.
            preferences.Set(PayingUserKey, 1);
            return true;
        }
    }

    private static Facade State => Host.Current.Get<Facade>();

    private static IBilling Library => AndroidBillingBinding.Library;

    /// <summary>
    /// Guards calls that need the store. Besides returning the flag it logs an error, so use
    /// Initialized where asking early is normal.
    /// </summary>
    private static bool Ready
    {
        get
        {
            if (!Initialized)
                Log.Error("In-app purchases are used before their initialization");
            return Initialized;
        }
    }

    /// <summary>Starts the store with the given products. Fails when the settings contain no public key.</summary>
    public static void Initialize(IReadOnlyList<string> itemIds, IReadOnlyDictionary<string, string>? payload)
    {
        // IsReady is set only at the end, so a call that failed for lack of a key can be repeated,
        // while one that succeeded can't subscribe to PlayerIdChanged again.
        if (Initialized)
            return;
        // Comes before the binding is initialized, so that no answer from the store is missed.
        State.Listen();
        // A key of only spaces counts as missing. The failure is reported through InitializedEvent
        // with Success false, not by an exception.
        if (IapData.Data.AndroidPublicKey.Trim() is not { Length: > 0 } key)
        {
            State.Fail("No public key is set");
            return;
        }
        AndroidBillingBinding.Instance?.Initialize(key, itemIds, itemIds);
        SetPayload(payload);
        PlayerProfile.PlayerIdChanged += UpdatePlayerId;
        // The event reports only later changes, so an id that is already known is sent here.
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
        // The check comes after Ready: before initialization a wrong quantity only logs the error
        // about early use, afterwards it throws.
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

    /// <summary>Updates the player's purchases. Raises <see cref="ItemUpdateEvent"/> when done.</summary>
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

    /// <summary>Returns a product's price as formatted by the store; null for an unknown product. With a discount in percent, returns the
    /// original price instead.</summary>
    public static string? GetItemPrice(string itemId, int percent = 0)
    {
        // Empty text means that the store isn't ready, null that it doesn't know the product.
        // Callers can tell the two apart.
        if (!Ready)
            return "";
        if (AndroidBillingBinding.GetProduct(itemId) is not { } product)
        {
            Log.Error($"The platform's store has no product {itemId}");
            return null;
        }
        if (percent == 0)
            return product.Price;
        // The store gives the price in millionths. With 3990000 and 20 percent this is 3.99 / 0.8
        // = 4.9875, which is rounded to 4.99 below. The percentage must stay under 100, since 100
        // would divide by zero.
        var price = long.Parse(product.MicrosPrice, CultureInfo.InvariantCulture) / 1_000_000m / (1 - percent / 100m);
        // A point in the store's text selects two decimals, otherwise the price is rounded to a
        // whole number.
        var rounded = Math.Round(price, product.Price.Contains('.') ? 2 : 0, MidpointRounding.ToEven);
        // Replaces only the number, so the currency sign and its position stay as the store wrote
        // them: "$3.99" becomes "$4.99".
        return Amount().Replace(product.Price, rounded.ToString(CultureInfo.CurrentCulture));
    }

    /// <summary>
    /// Skips a null or empty id, so the library keeps the one it was given before.
    /// </summary>
    private static void UpdatePlayerId()
    {
        if (PlayerProfile.PlayerId is { Length: > 0 } id)
            Library.SetPlayerId(id);
    }

    /// <summary>
    /// Matches digits together with the separators between them, so "1,299.00" is replaced as one
    /// number.
    /// </summary>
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
        /// <summary>The store's order number.</summary>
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

        /// <summary>
        /// Compares with the clock on each read, so it can turn false without a new event.
        /// </summary>
        public bool IsActive => Expiration > AppDateTime.UtcNow;
    }

    [Unused]
    public sealed record ProductInfo(string Name, string Sku, string Price)
    {
        public static ProductInfo? DeserializeProductInfo(string text)
        {
            // Needs at least three fields and ignores further ones: "Gold;gold1;$1.99;x" gives the
            // name Gold, the sku gold1 and the price $1.99.
            if (text.Split(';') is [var name, var sku, var price, ..])
                return new(name, sku, price);
            Log.Warning($"A product of the platform's store can't be parsed: {text}");
            return null;
        }
    }

    /// <summary>Converts the billing library's events to those of this class.</summary>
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
            Log.Info($"In-app purchases are off: {reason}");
            Initialized?.Invoke(new() { ErrorMessage = reason });
        }

        public void Listen()
        {
            // Subscribing twice would raise each event twice. Without a binding the flag stays
            // false, so a later call can still subscribe.
            if (_listens || AndroidBillingBinding.Instance is not { } binding)
                return;
            _listens = true;
            binding.OnBillingStarted += success => Initialized?.Invoke(new() { Success = success });
            binding.OnPurchasesUpdateFinished += success => ItemUpdate?.Invoke(new() { Success = success });
            binding.OnPurchaseFinished += Finish;
            // A cancelled product carries only its sku and the error; the other fields keep their
            // defaults, so Success is false.
            binding.OnCancelProduct += sku => Purchase?.Invoke(new() { ProductSku = sku, Error = TransactionError.Cancel });
            binding.OnSubscriptionUpdated += info => SubscriptionUpdate?.Invoke(new() { Sku = info.Sku, Expiration = info.Expiration });
            binding.OnConsumeFinished += (sku, success) => Consume?.Invoke(new() { ProductSku = sku, Success = success });
        }

        /// <summary>
        /// Reduces the library's results to three cases: SUCCESS gives None, USER_CANCELED gives
        /// Cancel and all others give Fail. ErrorMessage keeps the name of the exact result.
        /// </summary>
        private void Finish(AndroidBillingBinding.PurchaseInfo info, AndroidBillingBinding.PurchaseResult result)
        {
            var success = result == AndroidBillingBinding.PurchaseResult.SUCCESS;
            if (!success)
                Log.Warning($"The purchase of {info.Sku} failed: {result}");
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
