using Duskroll.Core.Helpers;

namespace Duskroll.Services.Ads;

/// <summary>Shows ads with the run's ad network.</summary>
public sealed class AdsController
{
    private IAdsManager? _adsManager;

    public static AdsController Instance => Host.Current.Get<AdsController>();

    /// <summary>True when a rewarded video is ready.</summary>
    public ObservableValue<bool> IsLoadedReward { get; private set; } = new(false);

    [Unused]
    public bool AdsEnabled
    {
        get => _adsManager?.AdsEnabled == true;
        set => _adsManager?.AdsEnabled = value;
    }

    [Unused]
    public bool AdsSetEEA
    {
        get => _adsManager?.AdsSetEEA == true;
        set => _adsManager?.AdsSetEEA = value;
    }

    /// <summary>Starts loading ads, with the default manager if none is given.</summary>
    public void Init(IAdsManager? manager = null)
    {
        _adsManager = manager ?? _adsManager ?? new AdmobManager();
        _adsManager.Init();
        IsLoadedReward = _adsManager.IsLoadedReward;
        IsLoadedReward.Changed += static isReady => Log.Info(isReady ? "A rewarded video is ready" : "No rewarded video is ready");
    }

    /// <summary>Shows a rewarded video and calls back with whether the reward was earned; immediately with false when no video is
    /// ready.</summary>
    public bool ShowRewardAd(Action<bool>? rewardCallBack) => _adsManager?.ShowRewardAd(rewardCallBack) == true;

    [Unused]
    public bool ShowInterstitialAd(Action<bool>? callback) => _adsManager?.ShowInterstitialAd(callback) == true;

    [Unused]
    public Task<bool> AsyncShowRewardAd() => Await(ShowRewardAd);

    [Unused]
    public Task<bool> AsyncShowInterstitialAd() => Await(ShowInterstitialAd);

    [Unused]
    public void ShowAdsDebugView() => _adsManager?.ShowAdsDebugView();

    private static ActionTask<bool> Await(Func<Action<bool>?, bool> show)
    {
        var end = new ActionTask<bool>();
        show(end.Complete);
        return end;
    }
}
