using Duskroll.Engine.Platform;

namespace Duskroll.Services.Ads;

public sealed class AdMobRewardAd(string adUnitId) : AdMobAd(adUnitId, IAds.AdKind.Rewarded)
{
    /// <summary>True for a partner network that doesn't always report earned rewards.</summary>
    public bool IsApplovin => MediationAdapterClassName.Contains("applovin", StringComparison.Ordinal);
}
