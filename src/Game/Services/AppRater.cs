using Duskroll.Engine.Platform;

namespace Duskroll.Services;

/// Sends players to where the game is rated.
public sealed class AppRater
{
    private string _appleStoreUrl = "";
    private string _googlePlayUrl = "";

    public static string AppleStoreUrl
    {
        get => Current._appleStoreUrl;
        set => Current._appleStoreUrl = value;
    }

    public static string GooglePlayUrl
    {
        get => Current._googlePlayUrl;
        set => Current._googlePlayUrl = value;
    }

    /// The game's page in the store of this device; empty where there is none.
    public static string StoreUrl => Device.Platform == "ios" ? AppleStoreUrl : GooglePlayUrl;

    private static AppRater Current => Host.Current.Get<AppRater>();
}
