/*
 * Runs the ad network's start-up and connects two AdPools, rewarded and interstitial, to the base
 * class. Initialization starts the routine StartUp, which waits for the network, asks for consent,
 * starts the network and then checks the pools regularly. _initStatus guards all of this: ads are
 * loaded and shown only when it is Completed. Steps of an ad come back through the pools to
 * OnRewardedStep and OnInterstitialStep, which report to the base class.
 */
using System.Collections;
using Duskroll.Engine.Platform;
using Step = Duskroll.Engine.Platform.ILoadedAd.Step;

namespace Duskroll.Services.Ads;

/// <summary>Shows the platform's ads: asks for consent, starts the ad network and keeps ads loaded.</summary>
public sealed class AdmobManager : BaseAdsManager
{
    /// <summary>Time between two checks of the loaded ads, in seconds.</summary>
    private const float CheckInterval = 0.1f;

    /// <summary>Time until the next attempt after the ad network failed to start, in seconds.</summary>
    private const float RetryTime = 300;

    private readonly AdPool _rewardedAds;
    private readonly AdPool _interstitialAds;
    /// <summary>
    /// Goes from Pending to StartInit, then to Completed or UnSupport. An error in the consent
    /// steps sets it back to Pending; nothing leaves the two end states.
    /// </summary>
    private InitStatus _initStatus;

    public AdmobManager()
    {
        // The unit id is read whenever the pool makes an ad, not once here. The pool writes its
        // readiness straight into IsLoadedReward.
        _rewardedAds = new(static () => new AdMobRewardAd(AdmobDefine.Prod.AdUnitID_Android), IsLoadedReward, OnRewardedStep);
        _interstitialAds = new(
            static () => new AdMobInterstitialAd(AdmobDefine.Prod.InterstitialAd_UnitID_Android), IsLoadedInterstitial, OnInterstitialStep);
    }

    public enum InitStatus
    {
        Pending = 0,
        StartInit = 1,
        Completed = 2,

        /// <summary>Ads are off, because the player hasn't given his consent.</summary>
        UnSupport = 3,
    }

    public bool AdsSDKEnabled => _initStatus == InitStatus.Completed;

    private IAds Network => Host.Get<PlatformServices>().Ads;

    public void SetGDPRConstent(bool value) => Network.SetConsent(value);

    [Unused]
    public void SetTestDeviceIds() => Network.SetTestDevices(AdmobDefine.Prod.TestDevices);

    public override void ShowAdsDebugView() => Network.OpenInspector(static error =>
    {
        if (error != null)
            Log.Warning($"Opening the ads' inspector failed: {error}");
    });

    protected override void Initialization()
    {
        // Keeps a second call from starting another routine while one is running or after it has
        // ended.
        if (_initStatus != InitStatus.Pending)
            return;
        _initStatus = InitStatus.StartInit;
        App.Instance.StartRoutine(StartUp());
    }

    protected override bool AdShowReward() => AdsSDKEnabled && _rewardedAds.Show();

    protected override bool AdShowInterstitial() => AdsSDKEnabled && _interstitialAds.Show();

    protected override void AdsEnabledChanged()
    {
        _rewardedAds.Clear();
        _interstitialAds.Clear();
        // Forced, because otherwise the emptied pools could stay empty for up to five minutes.
        // Before start-up is complete this does nothing.
        Check(isForced: true);
    }

    private IEnumerator StartUp()
    {
        // Waits at least one second, even when the network is reachable at once.
        do
            yield return Wait.Seconds(1);
        while (!Network.IsReachable);
        // The order matters: the consent information is updated before the form is shown. Each
        // call answers with null on success or with an error text, and the first error ends this
        // attempt.
        foreach (var ask in (Action<Action<string?>>[])[Network.UpdateConsent, Network.ShowConsentForm])
        {
            var answer = new ActionTask<string?>();
            ask(answer.Complete);
            yield return answer;
            if (answer.Result is not { } error)
                continue;
            Log.Warning($"Starting the ad network failed: {error}");
            // Must be Pending before the retry, or Initialization would return at once. The retry,
            // 300 seconds later, goes through all steps again.
            _initStatus = InitStatus.Pending;
            App.Instance.After(RetryTime, Initialization);
            yield break;
        }
        SetGDPRConstent(Network.CanRequest);
        if (!Network.CanRequest)
        {
            Log.Info("Ads are off: the player hasn't given his consent");
            _initStatus = InitStatus.UnSupport;
            yield break;
        }
        var start = new ActionTask<IReadOnlyDictionary<string, bool>>();
        Network.Start(start.Complete);
        yield return start;
        // Partners that aren't ready are only logged; they don't hold up completion.
        foreach (var (partner, isReady) in start.Result)
            Log.Info($"Ad partner {partner}: {(isReady ? "ready" : "not ready")}");
        _initStatus = InitStatus.Completed;
        // Ten checks a second keep the readiness current, for example when an ad stops being
        // showable. The pools limit the replacing of ads themselves.
        App.Instance.Every(0, CheckInterval, () => Check(isForced: false));
    }

    private void Check(bool isForced)
    {
        if (!AdsSDKEnabled)
            return;
        _rewardedAds.Check(isForced);
        _interstitialAds.Check(isForced);
    }

    private void OnRewardedStep(AdMobAd ad, Step step)
    {
        // For the partner that may not report rewards, opening the ad already counts as earned. If
        // it reports the reward too, OnSuccessReward is called for both steps.
        if (step == Step.Rewarded || (step == Step.Opened && ad is AdMobRewardAd { IsApplovin: true }))
            OnSuccessReward();
        else if (step is Step.Closed or Step.Failed)
            OnCloseReward();
    }

    private void OnInterstitialStep(AdMobAd ad, Step step)
    {
        // Passes true when the ad was closed and false when it failed.
        if (step is Step.Closed or Step.Failed)
            OnCloseInterstitial(step == Step.Closed);
    }
}
