using Duskroll.Core.Helpers;

namespace Duskroll.Services.Ads;

/// <summary>The way to the advertisements of whichever network the run has.</summary>
public sealed class AdsController
{
    private IAdsManager? _adsManager;

    public static AdsController Instance => Host.Current.Get<AdsController>();

    /// <summary>Whether a video that pays can be shown now.</summary>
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

    /// <summary>Begins to bring them, by the network's usual manager unless another one is given.</summary>
    public void Init(IAdsManager? manager = null)
    {
        _adsManager = manager ?? _adsManager ?? new AdmobManager();
        _adsManager.Init();
        IsLoadedReward = _adsManager.IsLoadedReward;
        IsLoadedReward.Changed += static isReady => Log.Info(isReady ? "There are videos that pay" : "There is no video that pays");
    }

    /// <summary>Told at the end whether the player has earned what it promised. When none can be shown, that is at once.</summary>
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
