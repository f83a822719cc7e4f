using Duskroll.Core.Helpers;

namespace Duskroll.Services.Ads;

/// <summary>Brings one network's advertisements to the screen.</summary>
public interface IAdsManager
{
    ObservableValue<bool> IsLoadedReward { get; }

    ObservableValue<bool> IsLoadedInterstitial { get; }

    bool AdsEnabled { get; set; }

    /// <summary>The player counts as one of those whom the law protects most, wherever he is. For trying that out.</summary>
    bool AdsSetEEA { get; set; }

    void Init();

    /// <summary>Whether one begins. Told at its end whether the player has earned what it promised; at once when none begins.</summary>
    bool ShowRewardAd(Action<bool>? rewardCallBack);

    /// <summary>The same for one that promises nothing: told whether it was shown.</summary>
    bool ShowInterstitialAd(Action<bool>? interstitialCallback);

    void ShowAdsDebugView();
}
