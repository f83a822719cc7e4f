/*
 * Keeps the callback of the ad being shown and hands it the outcome, while subclasses load and
 * display the ads. A show method stores the callback and then asks the subclass for an ad; if that
 * fails, the former callback is put back and the new one gets false at once. Subclasses report the
 * end through OnCloseReward or OnCloseInterstitial, and an earned reward through OnSuccessReward.
 */
using Duskroll.Core.Helpers;
using Duskroll.Engine.Storage;

namespace Duskroll.Services.Ads;

/// <summary>Base of all ad managers. Callbacks run in the frame after an ad was closed.</summary>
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
            // Setting the same value again doesn't reach AdsEnabledChanged, nor does the initial
            // true.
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
            // Callback and flag are set before the ad is shown, since resetting the flag
            // afterwards would lose a reward that AdShowReward reports while it runs.
            var former = (_actionReward, _successReward);
            (_actionReward, _successReward) = (rewardCallBack, false);
            if (AdShowReward())
            {
                // The new ad replaces the former one, which won't report its end.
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

    /// <summary>Shows an ad if one is ready.</summary>
    protected abstract bool AdShowReward();

    protected abstract bool AdShowInterstitial();

    protected virtual void AdsEnabledChanged()
    {
    }

    /// <summary>Call this when an ad was closed or couldn't be shown. A reward reported before the next frame still counts.</summary>
    protected void OnCloseReward() => Host.Post(() =>
    {
        // Cleared before the call, so that a callback which shows the next ad doesn't have its new
        // callback wiped. A second close report finds null and calls nothing.
        var (action, isEarned) = (_actionReward, _successReward);
        (_actionReward, _successReward) = (null, false);
        Log.Info(isEarned ? "The ad's reward was earned" : "The ad was closed without a reward");
        action?.Invoke(isEarned);
    });

    /// <summary>
    /// Only sets the flag; the callback hears of it when OnCloseReward's posted action runs.
    /// </summary>
    protected void OnSuccessReward() => _successReward = true;

    protected void OnCloseInterstitial(bool value) => Host.Post(() =>
    {
        var action = _actionInterstitial;
        _actionInterstitial = null;
        action?.Invoke(value);
    });
}
