/*
 * Plays a whole ad within the call that asks for it, with AdsEnabled deciding both the outcome and
 * what counts as loaded.
 */
using Duskroll.Services.Ads;

namespace Duskroll.Services.Unused;

/// <summary>Grants rewards without showing ads, for testing.</summary>
public sealed class FakeAdsManager : BaseAdsManager
{
    protected override void Initialization() => AdsEnabledChanged();

    protected override bool AdShowReward()
    {
        if (AdsEnabled)
            OnSuccessReward();
        // Also runs with ads off, so a request still ends, only without success.
        OnCloseReward();
        return AdsEnabled;
    }

    protected override bool AdShowInterstitial()
    {
        OnCloseInterstitial(AdsEnabled);
        return AdsEnabled;
    }

    protected override void AdsEnabledChanged() => IsLoadedReward.Value = IsLoadedInterstitial.Value = AdsEnabled;
}
