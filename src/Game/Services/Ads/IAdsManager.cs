using Duskroll.Core.Helpers;

namespace Duskroll.Services.Ads;

/// <summary>Loads and shows the ads of a network.</summary>
public interface IAdsManager
{
    ObservableValue<bool> IsLoadedReward { get; }

    ObservableValue<bool> IsLoadedInterstitial { get; }

    bool AdsEnabled { get; set; }

    /// <summary>Treats the player as one in the European Economic Area, to test the consent form.</summary>
    bool AdsSetEEA { get; set; }

    void Init();

    /// <summary>Returns whether a video is shown. Calls back at its end with whether the reward was earned, or immediately with false when
    /// none is shown.</summary>
    bool ShowRewardAd(Action<bool>? rewardCallBack);

    /// <summary>Like <see cref="ShowRewardAd"/>, without a reward: calls back with whether the ad was shown.</summary>
    bool ShowInterstitialAd(Action<bool>? interstitialCallback);

    void ShowAdsDebugView();
}
