/*
 * Connects the game to the billing library, which reports its results as a message name plus a
 * text with fields separated by semicolons. Initialize subscribes to these messages and starts the
 * library; OnMessage then passes each one to Raise, which parses the fields and invokes the
 * matching event. Product queries don't use events: they ask the library directly and parse the
 * returned text.
 */
using System.Globalization;
using Duskroll.Engine.Platform;

namespace Duskroll.Services.Modules;

/// <summary>Parses the messages of the platform's billing library and raises them as events.</summary>
public sealed class AndroidBillingBinding : AutoCreateManager<AndroidBillingBinding>
{
    /// <summary>
    /// The library that this object subscribed to, kept so that unsubscribing reaches the same
    /// object even if Library later returns another.
    /// </summary>
    private IBilling? _library;

    public event Action<bool>? OnProductsUpdateFinished;

    public event Action<bool>? OnPurchasesUpdateFinished;

    public event Action<bool>? OnBillingStarted;

    public event Action<PurchaseInfo, PurchaseResult>? OnPurchaseFinished;

    public event Action<SubscriptionInfo>? OnSubscriptionUpdated;

    public event Action<string, bool>? OnConsumeFinished;

    public event Action<string>? OnCancelProduct;

    public event Action<string>? OnRefundProduct;

    public enum PurchaseResult
    {
        SUCCESS = 0,
        SKU_INVALID = 1,
        FAILED = 2,
        PRODUCT_ALREADY_OWNED = 3,
        RECEIPT_INVALID = 4,
        USER_CANCELED = 5,
    }

    public static IBilling Library => Host.Current.Get<PlatformServices>().Billing;

    public void Initialize(string googleKey, IReadOnlyList<string> productList, IReadOnlyList<string> validatorSkuWhiteList)
    {
        // Removes the earlier subscription, so that a repeated call doesn't raise each event
        // twice.
        if (_library != null)
            _library.Told -= OnMessage;
        _library = Library;
        // Subscribed before Start, so that messages sent while starting aren't missed.
        _library.Told += OnMessage;
        _library.Start(googleKey, productList, validatorSkuWhiteList);
    }

    /// <summary>Returns a product, or null when the store doesn't sell it.</summary>
    public static ProductInfo? GetProduct(string productId)
    {
        if (Library.GetProduct(productId) is not { Length: > 0 } text)
            return null;
        // The text has the SKU before the price, but the record takes the price first.
        // "Gems;gems_1;$1.99;USD;1990000" gives the name "Gems", price "$1.99" and SKU "gems_1".
        // Further fields are ignored; fewer than five give null.
        if (text.Split(';') is [var name, var sku, var price, var currency, var micros, ..])
            return new(name, price, sku, currency, micros);
        Log.Warning($"The product {productId} can't be parsed: {text}");
        return null;
    }

    /// <summary>Returns all products, without those that can't be parsed; null when the store has none.</summary>
    [Unused]
    public static IReadOnlyList<Iap.ProductInfo>? GetProductsList() =>
        Library.GetProducts() is { Length: > 0 } text
            ? [.. text.Split('|').Select(Iap.ProductInfo.DeserializeProductInfo).OfType<Iap.ProductInfo>()]
            : null;

    protected override void OnDestroyed()
    {
        if (_library != null)
            _library.Told -= OnMessage;
    }

    /// <summary>Malformed messages are logged and dropped.</summary>
    private void OnMessage(string message, string text)
    {
        try
        {
            // A bad bool, an unknown purchase result and a missing field throw the exception types
            // caught below.
            Raise(message, text);
        }
        catch (Exception e) when (e is FormatException or ArgumentException or IndexOutOfRangeException)
        {
            Log.Error($"The billing message {message} can't be parsed: {e.Message}");
        }
    }

    private void Raise(string message, string text)
    {
        var fields = text.Split(';');
        // Messages with other names are ignored without a log entry.
        switch (message)
        {
            case "onBillingStarted":
                OnBillingStarted?.Invoke(bool.Parse(text));
                break;
            case "onProductsUpdateFinished":
                OnProductsUpdateFinished?.Invoke(bool.Parse(text));
                break;
            case "onPurchasesUpdateFinished":
                OnPurchasesUpdateFinished?.Invoke(bool.Parse(text));
                break;
            case "onPurchaseFinished":
                // Needs six fields: SKU, order id, token, subscription flag, expiry and result.
                // The result is matched with PurchaseResult by name in any case, so
                // "user_canceled" gives USER_CANCELED.
                var result = Enum.Parse<PurchaseResult>(fields[5], ignoreCase: true);
                OnPurchaseFinished?.Invoke(new(fields[0], fields[1], fields[2], bool.Parse(fields[3]), Expiration(fields[4])), result);
                break;
            // An empty text matches no case, so no event is raised and no error is logged.
            case "onSubscriptionExpirationUpdated" when text != "":
                OnSubscriptionUpdated?.Invoke(new(fields[0], fields[1], fields[2], Expiration(fields[3])));
                break;
            case "onConsumeFinished":
                OnConsumeFinished?.Invoke(fields[0], bool.Parse(fields[1]));
                break;
            case "onCancelProduct":
                OnCancelProduct?.Invoke(text);
                break;
            case "onRefundProduct":
                OnRefundProduct?.Invoke(text);
                break;
        }
    }

    /// <summary>Converts milliseconds since 1970 to a date, rounded down to seconds.</summary>
    private static DateTime Expiration(string milliseconds)
    {
        // The integer division drops the milliseconds: 1999 becomes one second after the epoch, in
        // UTC. A number too large for a DateTime throws an ArgumentOutOfRangeException, which
        // OnMessage logs.
        if (long.TryParse(milliseconds, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var since))
            return DateTime.UnixEpoch.AddSeconds(since / 1000);
        Log.Error("The expiry of a subscription can't be parsed");
        // An unreadable expiry doesn't drop the message: subscribers still get the event, with
        // DateTime.MinValue as the date.
        return DateTime.MinValue;
    }

    public sealed record PurchaseInfo(string Sku, string OrderId, string Token, bool IsSubscription, DateTime SubscriptionExpiration);

    public sealed record SubscriptionInfo(string Sku, string OrderId, string Token, DateTime Expiration);

    /// <summary>The price is formatted by the store. <paramref name="MicrosPrice"/> is the price in millionths of the currency.</summary>
    public sealed record ProductInfo(string Name, string Price, string Sku, string CurrencyCode, string MicrosPrice);
}
