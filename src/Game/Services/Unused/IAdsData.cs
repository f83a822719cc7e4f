using Duskroll.Core.Helpers;
using Duskroll.Services.Ads;

namespace Duskroll.Services.Unused;

/// <summary>One network among several, which brings videos that pay.</summary>
public interface IAdsData
{
    ObservableValue<bool> IsLoadedReward { get; }

    /// <summary>Told whenever a video of it covers the game, and when it has gone.</summary>
    void Init(Action? open, Action? close);

    /// <summary>Does nothing while it has none.</summary>
    void ShowRewardAd(Action<bool>? rewardCallBack);
}
