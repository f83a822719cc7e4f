/*
 * Sorts registered providers into four lists, by video or interstitial and by regular or
 * cross-promotion, and picks a list for each request. Providers enter these lists, and are
 * initialized, when InitializeInstanceProviders runs at the start, after a configuration change or
 * on demand, so registering alone has no effect. Show checks the limits, chooses a list and leaves
 * the choice of provider to ProviderList. The session counters and the time of the last
 * interstitial are shared with the one-time ad, which skips the limits but counts toward them.
 */
using Duskroll.Engine.Storage;
using Duskroll.Services.Modules.AnalyticsModule;

namespace Duskroll.Services.Modules.AdsModule;

/// <summary>Chooses an ad provider by rules from the configuration. The game registers no providers, and shows its own videos without this
/// class.</summary>
public sealed partial class Ads : AutoCreateManager<Ads>
{
    private const string ConfigKey = "KelvoAds";
    private const string _oneTimeAdPrefix = "Kelvo.Ads.OneTimeAd";

    private readonly List<IProvider> _registeredProviders = [];
    private readonly ProviderList<IVideo> _videos;
    private readonly ProviderList<IVideo> _videosCrosspromo;
    private readonly ProviderList<IInterstitial> _interstitials;
    private readonly ProviderList<IInterstitial> _interstitialsCrosspromo;
    private ConfigDelegate? _config;
    private FirstSessionDelegate? _firstSessionDelegate;
    private bool _providersInitialized;
    private bool _oneTimeEnable = true;
    private int _numInterstitialsShownInSession;
    private int _numVideoShownInSession;
    /// <summary>
    /// Negative infinity makes the elapsed time infinite, so the first interstitial passes any
    /// minimum interval.
    /// </summary>
    private double _lastInterstitialShowTime = double.NegativeInfinity;

    public Ads()
    {
        // The callbacks read Config when a list is queried, not here, so the lists needn't be
        // rebuilt after a change. Only the regular lists check for paying players.
        _videos = Videos(static config => config.providers, static () => MayShowRegular(Ad.Video));
        _videosCrosspromo =
            Videos(static config => config.crosspromoProviders, static () => Config is { enable: true, videosEnable: true });
        _interstitials = Interstitials(static config => config.providers, static () => MayShowRegular(Ad.Interstitial));
        _interstitialsCrosspromo =
            Interstitials(static config => config.crosspromoProviders, static () => Config is { enable: true, intersitialsEnable: true });

        static ProviderList<IVideo> Videos(Func<AdsConfig, ProviderPriorities> priorities, Func<bool> isAllowed) =>
            new(priorities, static ids => ids.videos, isAllowed, static provider => provider.IsReady(),
                static (provider, placement, completed) =>
            {
                // Logged before the provider is called, so it counts attempts and not successful
                // views.
                AdsAnalytics.LogAdEvent(AdsAnalytics.VideoEvent.TryShow, provider.Id);
                provider.Show(placement, completed);
            });

        static ProviderList<IInterstitial> Interstitials(Func<AdsConfig, ProviderPriorities> priorities, Func<bool> isAllowed) =>
            new(priorities, static ids => ids.interstitials, isAllowed, static provider => provider.IsReady(),
                static (provider, placement, completed) =>
            {
                AdsAnalytics.LogAdEvent(AdsAnalytics.InterstitialEvent.TryShow, provider.Id);
                provider.Show(placement, completed);
            });
    }

    [Unused]
    public delegate AdsConfig ConfigDelegate();

    [Unused]
    public delegate bool FirstSessionDelegate();

    public enum Ad
    {
        Interstitial = 0,
        Video = 1,
    }

    /// <summary>
    /// The delegate wins; without one, or when it returns null, the remote configuration is asked.
    /// This runs at each access, so methods that need one consistent view keep the result in a
    /// local variable.
    /// </summary>
    public static AdsConfig Config => Instance?._config?.Invoke() ?? RemoteConfig.Get(ConfigKey, AdsData.Config);

    public static bool PayingUser => Iap.IsPayingUser;

    private static bool IsFirstSession => Instance?._firstSessionDelegate?.Invoke() ?? App.IsFirstSession;

    /// <summary>Custom delegates replace the current module with a new one.</summary>
    public static void Initialize(ConfigDelegate? config = null, FirstSessionDelegate? firstSessionDelegate = null)
    {
        Analytics.Create();
        if (config != null || firstSessionDelegate != null)
            Reset();
        // Without arguments the module is kept but both delegates become null, which brings back
        // the remote configuration and App.IsFirstSession.
        if (Instance is { } module)
            (module._config, module._firstSessionDelegate) = (config, firstSessionDelegate);
    }

    /// <summary>Shows an ad and calls back with whether that worked. There is no callback while ads are disabled.</summary>
    [Unused]
    public static void Show(Ad adType, string placement, Action<bool>? completed)
    {
        if (!Config.enable || Instance is not { } module)
            return;
        // A provider that was started receives the callback itself, so false is reported here only
        // when none was started.
        if (!(adType == Ad.Video ? module.TryToShowVideo(placement, completed) : module.TryShowInterstitial(placement, completed)))
            completed?.Invoke(false);
    }

    /// <summary>Registers a provider, which is used after the next initialization of providers.</summary>
    [Unused]
    public static void RegisterProvider(IProvider? provider)
    {
        // Null, duplicates and registrations while ads are disabled are dropped silently, not kept
        // for later.
        if (provider != null && Config.enable && Instance is { } module && !module._registeredProviders.Contains(provider))
            module._registeredProviders.Add(provider);
    }

    [Unused]
    public static void InitializeProviders()
    {
        Instance?.InitializeInstanceProviders();
        Instance?.TriggerOneTimeAd();
    }

    [Unused]
    public static void CacheInterstitial()
    {
        Instance?.Cache(Instance._interstitials);
        Instance?.Cache(Instance._interstitialsCrosspromo);
    }

    [Unused]
    public static bool HasAvailableVideos() => Instance is { } module && module.CanShowVideo()
        && (module._videosCrosspromo.HasReady || ((!PayingUser || Config.videosShowRegularForPayingUser) && module._videos.HasReady));

    [Unused]
    public static bool HasAvailableInterstitials() => Instance is { } module && module.CanShowInterstitial()
        && (module._interstitialsCrosspromo.HasReady
            || ((!PayingUser || Config.intersitialsShowForPayingUser) && module._interstitials.HasReady));

    [Unused]
    public static void SetActiveOneTimeAd(bool enable) => Instance?._oneTimeEnable = enable;

    protected override void OnStart()
    {
        // Providers come first, because the one-time ad can only be shown by one that is already
        // in the cross-promotion list.
        if (Config.autoInitProviders)
            InitializeInstanceProviders();
        TriggerOneTimeAd();
        RemoteConfig.Changed += ConfigChanged;
    }

    /// <summary>
    /// A pause ends the session for the impression limits. The time of the last interstitial is
    /// kept, so the minimum interval still holds after resuming.
    /// </summary>
    protected override void OnPaused() => _numInterstitialsShownInSession = _numVideoShownInSession = 0;

    protected override void OnResumed()
    {
        // Resets before the one-time ad is tried, so that this ad counts toward the new session.
        OnPaused();
        TriggerOneTimeAd();
    }

    protected override void OnDestroyed()
    {
        // The event is static and would otherwise keep calling a destroyed module.
        RemoteConfig.Changed -= ConfigChanged;
        base.OnDestroyed();
    }

    /// <summary>
    /// Paying players get regular ads only if the flag for that kind is set. With the defaults both
    /// flags are off, so they get none.
    /// </summary>
    private static bool MayShowRegular(Ad kind) => Config is { enable: true } config
        && (kind == Ad.Video
            ? config.videosEnable && (config.videosShowRegularForPayingUser || !PayingUser)
            : config.intersitialsEnable && (config.intersitialsShowForPayingUser || !PayingUser));

    private void ConfigChanged()
    {
        // Providers initialized by hand are also refreshed here, even if autoInitProviders is off.
        if (Config.autoInitProviders || _providersInitialized)
            InitializeInstanceProviders();
        TriggerOneTimeAd();
    }

    private void InitializeInstanceProviders()
    {
        _providersInitialized = true;
        var config = Config;
        // This changes the configuration object itself, so the check for the id prevents
        // duplicates when the method runs again on the same object.
        if (config.surveyEnable && !config.providers.videos.Contains(KeyProviderSurvey))
            config.providers.videos.Insert(0, KeyProviderSurvey);
        if (!config.enable)
            return;
        foreach (var provider in _registeredProviders)
        {
            // Must be read before the Add calls below, which would make each accepted provider
            // look known. A provider that first serves videos and later also interstitials is thus
            // initialized only once.
            var (isKnown, isUsed) = (_videos.Contains(provider) || _videosCrosspromo.Contains(provider) || _interstitials.Contains(provider)
                || _interstitialsCrosspromo.Contains(provider), false);
            if (provider is ICrosspromo own)
            {
                // The operator |= evaluates both sides, so a provider of both kinds enters both
                // lists; a short-circuiting || would skip the second Add.
                isUsed |= provider is IVideoCrosspromo video && _videosCrosspromo.Add(video);
                isUsed |= provider is IInterstitialCrosspromo interstitial && _interstitialsCrosspromo.Add(interstitial);
                // Set before Initialize, so that an ad loaded during initialization can already
                // trigger the one-time ad.
                own.SetCacheEventHandler(TriggerOneTimeAd);
            }
            else
            {
                isUsed |= provider is IVideo video && _videos.Add(video);
                isUsed |= provider is IInterstitial interstitial && _interstitials.Add(interstitial);
            }
            if (isUsed && !isKnown)
                provider.Initialize();
        }
    }

    /// <summary>
    /// A limit of zero or less means no limit. With a limit of 3, the third video is allowed at a
    /// count of 2 and a fourth is refused at 3.
    /// </summary>
    private bool CanShowVideo() => Config is { enable: true, videosEnable: true } config
        && (config.videosAllowFirstSession || !IsFirstSession)
        && (config.videosMaxImpressionsPerSession <= 0 || _numVideoShownInSession < config.videosMaxImpressionsPerSession)
        && (_videosCrosspromo.HasEnabled || _videos.HasEnabled);

    /// <summary>
    /// Unlike videos, this refuses paying players entirely unless intersitialsShowForPayingUser is
    /// set, even for cross-promotion ads. With a minimum interval of 2 seconds and the last ad at
    /// 10.0, a request at 11.5 fails and one at 12.0 passes.
    /// </summary>
    private bool CanShowInterstitial() => Config is { enable: true, intersitialsEnable: true } config
        && (config.intersitialsAllowFirstSession || !IsFirstSession)
        && (config.interstitialsMaxImpressionsPerSession <= 0
            || _numInterstitialsShownInSession < config.interstitialsMaxImpressionsPerSession)
        && (config.intersitialsShowForPayingUser || !PayingUser)
        && Clock.SinceStart.TotalSeconds - _lastInterstitialShowTime >= config.interstitialsMinIntervalSec
        && (_interstitials.HasEnabled || _interstitialsCrosspromo.HasEnabled);

    private bool TryToShowVideo(string placement, Action<bool>? completed)
    {
        if (!CanShowVideo())
            return false;
        // Cross-promotion wins if it is preferred and ready, or if the player may not see regular
        // videos.
        var prefersOwn = _videosCrosspromo.HasEnabled
            && ((Config.videosPrioritizeCrosspromo && _videosCrosspromo.HasReady)
                || (PayingUser && !Config.videosShowRegularForPayingUser));
        // Cross-promotion is also the fallback when no regular video is ready. Show returns null
        // if that list has nothing ready either, and then the impression isn't counted.
        if ((_videos.HasReady && !prefersOwn ? _videos : _videosCrosspromo).Show(placement, completed) == null)
            return false;
        _numVideoShownInSession++;
        return true;
    }

    private bool TryShowInterstitial(string placement, Action<bool>? completed)
    {
        if (!CanShowInterstitial())
            return false;
        var prefersOwn = _interstitialsCrosspromo.HasEnabled
            && ((Config.interstitialPrioritizeCrosspromo && _interstitialsCrosspromo.HasReady)
                || (PayingUser && !Config.intersitialsShowForPayingUser));
        var isRegular = _interstitials.HasReady && !prefersOwn;
        if (!Show(isRegular ? _interstitials : _interstitialsCrosspromo, placement, completed))
            return false;
        // The chosen list was already refilled in Show; this loads the other one, so that both
        // have ads for the next request.
        Cache(isRegular ? _interstitialsCrosspromo : _interstitials);
        return true;
    }

    private bool Show(ProviderList<IInterstitial> providers, string placement, Action<bool>? completed)
    {
        // Asks idle providers to load before one is picked; only those that report ready by then
        // can be shown.
        Cache(providers);
        if (providers.Show(placement, completed) == null)
            return false;
        _lastInterstitialShowTime = Clock.SinceStart.TotalSeconds;
        _numInterstitialsShownInSession++;
        return true;
    }

    private void Cache(ProviderList<IInterstitial> providers)
    {
        // Copied first, because Cache may change IsReady, which the lazy query depends on.
        foreach (var provider in providers.FindIdle().ToList())
            provider.Cache();
    }

    /// <summary>Shows the current campaign's ad, once per device.</summary>
    private void TriggerOneTimeAd()
    {
        var (config, preferences) = (Config, Host.Get<Preferences>());
        var campaign = config.crossPromoOpeningOneTimeAdCurrentCampaign;
        var key = _oneTimeAdPrefix + campaign;
        // The campaign is part of the key, so a new campaign shows its ad again on the same
        // device. Campaign "spring" uses the key "Kelvo.Ads.OneTimeAdspring" and the placement
        // "one_time_ad#spring".
        if (!_oneTimeEnable || !config.crossPromoOpeningOneTimeAdEnable || campaign.Length == 0 || preferences.GetInt(key) == 1)
            return;
        // Bypasses CanShowInterstitial, so the first-session, paying-player, interval and session
        // limits don't apply. If nothing is ready, the key stays unset and the next resume,
        // configuration change or loaded ad tries again.
        if (!Show(_interstitialsCrosspromo, $"one_time_ad#{campaign}", null))
            return;
        preferences.Set(key, 1);
    }
}
