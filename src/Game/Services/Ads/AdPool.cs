/*
 * Holds three ads, and publishes through isReady whether one of them can be shown. Check is called
 * often: it refreshes isReady each time, but replaces ads only every five minutes or when forced.
 * An ad that closes or fails while showing is removed and replaced at once through a forced Check.
 */
using Duskroll.Core.Helpers;
using Step = Duskroll.Engine.Platform.ILoadedAd.Step;

namespace Duskroll.Services.Ads;

/// <summary>Keeps a few ads of one kind loaded. Replaces those that expired or failed to load.</summary>
internal sealed class AdPool(Func<AdMobAd> make, ObservableValue<bool> isReady, Action<AdMobAd, Step> told)
{
    private const int ADS_COUNT = 3;
    private const int CHECK_INTERVAL_MINS = 5;

    private readonly List<AdMobAd> _ads = [];
    private readonly Clock _clock = Host.Current.Clock;
    private DateTime _nextCheckTime;

    /// <summary>Replaces expired and failed ads. Does nothing within a few minutes after the last check, unless forced.</summary>
    public void Check(bool isForced)
    {
        var now = _clock.UtcNow;
        if (isForced || now >= _nextCheckTime)
        {
            _nextCheckTime = now.AddMinutes(CHECK_INTERVAL_MINS);
            // Runs backwards because Remove shortens the list. A playing ad is kept past its
            // timeout; a failed load stays in the list until this loop runs, which spaces out the
            // retries.
            for (var i = _ads.Count - 1; i >= 0; i--)
            {
                if (_ads[i].HasFailed || (!_ads[i].Playing && now >= _ads[i].TimeoutTime))
                    Remove(_ads[i]);
            }
            while (_ads.Count < ADS_COUNT)
                Add();
        }
        Refresh();
    }

    public bool Show()
    {
        // Takes the oldest ready ad, since new ones are added at the end.
        foreach (var ad in _ads)
        {
            if (ad.IsReady())
                return ad.Show();
        }
        return false;
    }

    [Unused]
    public void Clear()
    {
        while (_ads.Count > 0)
            Remove(_ads[^1]);
        Refresh();
    }

    private void Add()
    {
        var ad = make();
        // Both events are subscribed to before Load, so no result can be missed.
        ad.Loaded += _ => Refresh();
        ad.Told += step =>
        {
            // The owner hears of the step before the ad is disposed of, while its adapter name can
            // still be read.
            told(ad, step);
            if (step is not (Step.Closed or Step.Failed))
                return;
            Remove(ad);
            Check(isForced: true);
        };
        _ads.Add(ad);
        ad.Load();
    }

    private void Remove(AdMobAd ad)
    {
        _ads.Remove(ad);
        ad.Dispose();
    }

    private void Refresh()
    {
        var hasReady = false;
        foreach (var ad in _ads)
            hasReady |= ad.IsReady();
        // Assigned once after the loop, so observers don't see a passing false.
        isReady.Value = hasReady;
    }
}
