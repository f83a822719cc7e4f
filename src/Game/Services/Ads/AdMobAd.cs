using Duskroll.Engine.Platform;
using Step = Duskroll.Engine.Platform.ILoadedAd.Step;

namespace Duskroll.Services.Ads;

/// <summary>One advertisement, from its loading to its end. What becomes of it is told in the next frame.</summary>
public abstract class AdMobAd(string adUnitId, IAds.AdKind kind, string? keyword = null)
{
    private const int TimeoutMinutes = 50;

    private readonly Host _host = Host.Current;
    private ILoadedAd? _ad;
    private bool _isDisposed;

    /// <summary>Told with whether it is there now.</summary>
    public event Action<bool>? Loaded;

    public event Action<Step>? Told;

    public string AdUnitId { get; } = adUnitId;

    /// <summary>Until when it is worth keeping. An answer that never comes doesn't keep its place for ever, either.</summary>
    public DateTime TimeoutTime { get; private set; }

    public bool HasFailed { get; private set; }

    public bool Playing { get; private set; }

    public string MediationAdapterClassName => _ad?.Adapter ?? "";

    public bool IsReady() => !Playing && _ad is { CanShow: true };

    public void Load()
    {
        TimeoutTime = _host.Clock.UtcNow.AddMinutes(TimeoutMinutes);
        _host.Get<PlatformServices>().Ads.Load(kind, AdUnitId, keyword, (ad, error) => _host.Post(() => Take(ad, error)));
    }

    public bool Show()
    {
        if (!IsReady())
            return false;
        Playing = true;
        Log.Info($"An advertisement begins {MediationAdapterClassName}");
        _ad!.Show((step, words) => _host.Post(() => Hear(step, words)));
        return true;
    }

    public void Dispose()
    {
        _ad?.Destroy();
        (_ad, Playing, _isDisposed) = (null, false, true);
    }

    private void Take(ILoadedAd? ad, string? error)
    {
        if (_isDisposed || ad == null || error != null)
        {
            ad?.Destroy();
            HasFailed = true;
            Log.Info($"An advertisement is not loaded: {error}");
        }
        else
        {
            _ad = ad;
            TimeoutTime = _host.Clock.UtcNow.AddMinutes(TimeoutMinutes);
        }
        if (!_isDisposed)
            Loaded?.Invoke(!HasFailed);
    }

    private void Hear(Step step, string words)
    {
        if (_isDisposed)
            return;
        Log.Info($"Advertisement: {step} {words}");
        Told?.Invoke(step);
    }
}
