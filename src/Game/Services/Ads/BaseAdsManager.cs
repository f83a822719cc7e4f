using Duskroll.Core.Helpers;
using Duskroll.Engine.Storage;

namespace Duskroll.Services.Ads;

/// <summary>What the managers of all networks share: who waits for the end of an advertisement hears of it in the frame after
/// that.</summary>
public abstract class BaseAdsManager : IAdsManager
{
    private const string EEAKey = "Force_Use_EEA";

    private Action<bool>? _actionReward;
    private Action<bool>? _actionInterstitial;
    private bool _successReward;

    public ObservableValue<bool> IsLoadedReward { get; } = new(false);

    public ObservableValue<bool> IsLoadedInterstitial { get; } = new(false);

    public bool AdsEnabled
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            AdsEnabledChanged();
        }
    } = true;

    public bool AdsSetEEA
    {
        get => Host.Get<Preferences>().GetInt(EEAKey) == 1;
        set => Host.Get<Preferences>().Set(EEAKey, value ? 1 : 0);
    }

    protected Host Host { get; } = Host.Current;

    public void Init() => Initialization();

    public bool ShowRewardAd(Action<bool>? rewardCallBack)
    {
        if (IsLoadedReward.Value)
        {
            var former = (_actionReward, _successReward);
            (_actionReward, _successReward) = (rewardCallBack, false);
            if (AdShowReward())
            {
                // It has taken the place of the one before, whose end nobody will tell.
                former._actionReward?.Invoke(false);
                return true;
            }
            (_actionReward, _successReward) = former;
        }
        rewardCallBack?.Invoke(false);
        return false;
    }

    public bool ShowInterstitialAd(Action<bool>? interstitialCallback)
    {
        if (IsLoadedInterstitial.Value)
        {
            var former = _actionInterstitial;
            _actionInterstitial = interstitialCallback;
            if (AdShowInterstitial())
                return true;
            _actionInterstitial = former;
        }
        interstitialCallback?.Invoke(false);
        return false;
    }

    public virtual void ShowAdsDebugView()
    {
    }

    protected abstract void Initialization();

    /// <summary>Shows one that is ready, if there is any.</summary>
    protected abstract bool AdShowReward();

    protected abstract bool AdShowInterstitial();

    protected virtual void AdsEnabledChanged()
    {
    }

    /// <summary>It was closed, or could not be shown. What was earned until the next frame still counts.</summary>
    protected void OnCloseReward() => Host.Post(() =>
    {
        var (action, isEarned) = (_actionReward, _successReward);
        (_actionReward, _successReward) = (null, false);
        Log.Info(isEarned ? "The advertisement pays" : "The advertisement pays nothing");
        action?.Invoke(isEarned);
    });

    protected void OnSuccessReward() => _successReward = true;

    protected void OnCloseInterstitial(bool value) => Host.Post(() =>
    {
        var action = _actionInterstitial;
        _actionInterstitial = null;
        action?.Invoke(value);
    });
}
