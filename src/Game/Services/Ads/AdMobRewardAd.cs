using Duskroll.Engine.Platform;

namespace Duskroll.Services.Ads;

public sealed class AdMobRewardAd(string adUnitId) : AdMobAd(adUnitId, IAds.AdKind.Rewarded)
{
    /// <summary>This partner doesn't always tell that the player has earned what it promised.</summary>
    public bool IsApplovin => MediationAdapterClassName.Contains("applovin", StringComparison.Ordinal);
}
