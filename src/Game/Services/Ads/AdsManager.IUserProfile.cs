namespace Duskroll.Services.Ads;

public sealed partial class AdsManager
{
    /// The player as the advertisements see him.
    public interface IUserProfile
    {
        bool CanShowAds { get; }

        bool Paying { get; }

        IEnumerable<PlacementData> AdsPlacements { get; }

        PlacementState? GetAdsPlacementState(PlacementData data);

        void ApplyAdsRewards(PlacementData data);
    }
}
