/*
 * Turns ad events into analytics events named "ads:" plus a short code. Both LogAdEvent overloads
 * translate the event and set the ad type, then LogEvent adds the provider code and region and
 * passes everything to Analytics. For example, TryShow of an interstitial by "admob" becomes
 * "ads:tview" with provider "am" and type "interstitial".
 */
using Duskroll.Services.Modules.AnalyticsModule;
using static Duskroll.Services.Modules.AdsModule.Ads;

namespace Duskroll.Services.Modules.AdsModule;

/// <summary>Sends events about ads to analytics, with short codes for events and providers.</summary>
public static class AdsAnalytics
{
    private const string UnknownEvent = "u";
    private const string UnknownProvider = "any";

    /// <summary>
    /// Keys must be in lower case, because ProviderCode lowers the id before the lookup. An id
    /// without an entry, such as the survey id, is reported as "any".
    /// </summary>
    private static readonly Dictionary<string, string> _providers = new()
    {
        [KeyProviderInMobi] = "im", [KeyProviderAdMob] = "am", [KeyProviderFlurry] = "fl", [KeyProviderVungle] = "vu",
        [KeyProviderChartboost] = "cb", [KeyProviderCrossPromo] = "xp", [KeyProviderFacebook] = "fb", [KeyProviderUnityAds] = "un",
        [KeyProviderLeadbolt] = "lb", [KeyProviderMoPub] = "mp", [KeyProviderIronSource] = "ss", [KeyProviderAppLovin] = "al",
        [KeyProviderStartapp] = "sa", [KeyProviderHeyzap] = "hz", [KeyProviderAdColony] = "ac", [KeyProviderTopPromo] = "tp",
    };

    public enum InterstitialEvent { Request, View, Fail, Click, Close, Cache, NotView, TryShow }

    public enum VideoEvent { Request, Cache, Fail, Start, View, NotView, Click, Close, TryShow }

    public static void LogAdEvent(InterstitialEvent adEvent, string provider, string? placement = null) =>
        LogEvent(EventCode(adEvent), "interstitial", provider, placement);

    public static void LogAdEvent(VideoEvent adEvent, string provider, string? placement = null) =>
        LogEvent(EventCode(adEvent), "rewardedVideo", provider, placement);

    public static void LogEvent(string eventId, string type, string provider, string? placement)
    {
        var parameters = new Dictionary<string, object?>
        {
            ["provider"] = ProviderCode(provider), ["country"] = Region.Id, ["type"] = type,
        };
        // The parameter is left out, not sent empty, when there is no placement.
        if (!string.IsNullOrEmpty(placement))
            parameters["placement"] = placement;
        Analytics.LogEvent($"ads:{eventId}", parameters, oneTime: false);
    }

    public static string EventCode(InterstitialEvent adEvent) => EventCode($"{adEvent}");

    public static string EventCode(VideoEvent adEvent) => EventCode($"{adEvent}");

    public static string ProviderCode(string provider) => _providers.GetValueOrDefault(provider.ToLowerInvariant(), UnknownProvider);

    /// <summary>
    /// Both enums are matched by member name, so equal names share a code. Renaming a member
    /// without changing this switch silently turns its code into "u".
    /// </summary>
    private static string EventCode(string name) => name switch
    {
        "Request" => "req",
        "View" => "cview",
        "Fail" => "fail",
        "Click" => "click",
        "Close" => "close",
        "Cache" => "cache",
        "NotView" => "nview",
        "TryShow" => "tview",
        "Start" => "start",
        _ => UnknownEvent,
    };
}
