using Duskroll.Core.Helpers;

namespace Duskroll.Services.Ads;

/// One network among several, which brings videos that pay.
public interface IAdsData
{
    ObservableValue<bool> IsLoadedReward { get; }

    /// Told whenever a video of it covers the game, and when it has gone.
    void Init(Action? open, Action? close);

    /// Does nothing while it has none.
    void ShowRewardAd(Action<bool>? rewardCallBack);
}
