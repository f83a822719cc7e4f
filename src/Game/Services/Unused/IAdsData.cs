using Duskroll.Core.Helpers;
using Duskroll.Services.Ads;

namespace Duskroll.Services.Unused;

/// <summary>An ad network with rewarded videos.</summary>
public interface IAdsData
{
    ObservableValue<bool> IsLoadedReward { get; }

    /// <summary>The callbacks run when a video opens and closes.</summary>
    void Init(Action? open, Action? close);

    /// <summary>Does nothing when no video is loaded.</summary>
    void ShowRewardAd(Action<bool>? rewardCallBack);
}
