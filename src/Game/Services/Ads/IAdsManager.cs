using Duskroll.Core.Helpers;

namespace Duskroll.Services.Ads;

/// Brings one network's advertisements to the screen.
public interface IAdsManager
{
    ObservableValue<bool> IsLoadedReward { get; }

    ObservableValue<bool> IsLoadedInterstitial { get; }

    bool AdsEnabled { get; set; }

    /// The player counts as one of those whom the law protects most, wherever he is. For trying that out.
    bool AdsSetEEA { get; set; }

    void Init();

    /// Whether one begins. Told at its end whether the player has earned what it promised; at once when none begins.
    bool ShowRewardAd(Action<bool>? rewardCallBack);

    /// The same for one that promises nothing: told whether it was shown.
    bool ShowInterstitialAd(Action<bool>? interstitialCallback);

    void ShowAdsDebugView();
}
