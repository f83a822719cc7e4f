/*
 * Wraps one platform ad that is loaded once, shown at most once and then disposed of. The
 * platform's callbacks go through the host's Post before they touch any state, and they end in
 * OnLoaded and OnStep, which raise Loaded and Told. Dispose may come while callbacks are still
 * under way, so both methods check _isDisposed first. AdPool owns these ads and replaces them.
 */
using Duskroll.Engine.Platform;
using Step = Duskroll.Engine.Platform.ILoadedAd.Step;

namespace Duskroll.Services.Ads;

/// <summary>An ad, from loading to closing. Its events are raised in the next frame.</summary>
public abstract class AdMobAd(string adUnitId, IAds.AdKind kind, string? keyword = null)
{
    private const int TimeoutMinutes = 50;

    private readonly Host _host = Host.Current;
    private ILoadedAd? _ad;
    private bool _isDisposed;

    /// <summary>Raised when loading has finished, with whether it succeeded.</summary>
    public event Action<bool>? Loaded;

    public event Action<Step>? Told;

    public string AdUnitId { get; } = adUnitId;

    /// <summary>When the ad expires. Also limits how long to wait for loading.</summary>
    public DateTime TimeoutTime { get; private set; }

    public bool HasFailed { get; private set; }

    /// <summary>
    /// Set by Show and reset only by Dispose, so an ad that was shown doesn't become ready again.
    /// </summary>
    public bool Playing { get; private set; }

    public string MediationAdapterClassName => _ad?.Adapter ?? "";

    public bool IsReady() => !Playing && _ad is { CanShow: true };

    public void Load()
    {
        // Limits the wait for an answer. With loading started at 12:00 the ad times out at 12:50;
        // if it arrives at 12:01, OnLoaded moves that to 12:51.
        TimeoutTime = _host.Clock.UtcNow.AddMinutes(TimeoutMinutes);
        _host.Get<PlatformServices>().Ads.Load(kind, AdUnitId, keyword, (ad, error) => _host.Post(() => OnLoaded(ad, error)));
    }

    public bool Show()
    {
        if (!IsReady())
            return false;
        // Set before the platform is called, so that a second Show is refused and AdPool doesn't
        // expire the ad while it is on screen.
        Playing = true;
        Log.Info($"Showing an ad of {MediationAdapterClassName}");
        _ad!.Show((step, words) => _host.Post(() => OnStep(step, words)));
        return true;
    }

    public void Dispose()
    {
        _ad?.Destroy();
        (_ad, Playing, _isDisposed) = (null, false, true);
    }

    private void OnLoaded(ILoadedAd? ad, string? error)
    {
        if (_isDisposed || ad == null || error != null)
        {
            // An ad that arrives after Dispose has no owner any more and must be destroyed here.
            ad?.Destroy();
            HasFailed = true;
            Log.Info($"Loading an ad failed: {error}");
        }
        else
        {
            _ad = ad;
            TimeoutTime = _host.Clock.UtcNow.AddMinutes(TimeoutMinutes);
        }
        if (!_isDisposed)
            Loaded?.Invoke(!HasFailed);
    }

    private void OnStep(Step step, string words)
    {
        if (_isDisposed)
            return;
        Log.Info($"Ad event: {step} {words}");
        Told?.Invoke(step);
    }
}
