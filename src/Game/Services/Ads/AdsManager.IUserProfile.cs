/*
 * Feeds AdsManager's availability checks and receives the reward of an earned video.
 */
namespace Duskroll.Services.Ads;

public sealed partial class AdsManager
{
    /// <summary>The player's data that ads depend on.</summary>
    public interface IUserProfile
    {
        bool CanShowAds { get; }

        bool Paying { get; }

        IEnumerable<PlacementData> AdsPlacements { get; }

        /// <summary>
        /// Null makes the placement unavailable; otherwise AdsManager counts views directly in the
        /// returned state.
        /// </summary>
        PlacementState? GetAdsPlacementState(PlacementData data);

        void ApplyAdsRewards(PlacementData data);
    }
}
