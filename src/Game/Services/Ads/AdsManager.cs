using System.Collections;
using Duskroll.Core.Managers;
using Duskroll.Tracking;

namespace Duskroll.Services.Ads;

/// <summary>Offers and shows rewarded videos, and grants their rewards. All windows use this class.</summary>
public sealed partial class AdsManager : Manager<AdsManager>
{
    private const float CheckInterval = 5;

    private readonly Dictionary<PlacementData, bool> _placementAvailabilityMap = [];
    private Action<PlacementData>? _watchedAd;
    private Action<PlacementData, bool>? _adAvailabilityChanged;
    private IUserProfile? _userProfile;

    /// <summary>Raised when the player has earned the reward of a video.</summary>
    public static event Action<PlacementData> WatchedAd
    {
        add => Instance?._watchedAd += value;
        remove => Instance?._watchedAd -= value;
    }

    /// <summary>Raised when a placement becomes available or unavailable.</summary>
    public static event Action<PlacementData, bool> AdAvailabilityChanged
    {
        add => Instance?._adAvailabilityChanged += value;
        remove => Instance?._adAvailabilityChanged -= value;
    }

    /// <summary>Sets the player and raises the availability of all placements again.</summary>
    public static void Initialize(IUserProfile userProfile)
    {
        if (Instance is not { } manager)
            return;
        manager._userProfile = userProfile;
        manager._placementAvailabilityMap.Clear();
    }

    /// <param name="data">The place in the game that offers the video.</param>
    /// <param name="isCustom">Whether the limit of the player's level counts.</param>
    /// <param name="needVideo">Whether a video has to be loaded, too.</param>
    public static bool CanShowVideo(PlacementData data, bool isCustom, bool needVideo) =>
        Instance?.IsPlacementAvailable(data, isCustom, needVideo) == true;

    /// <summary>When the placement becomes available again; null while it is.</summary>
    public static DateTime? GetNextCycle(PlacementData data) =>
        Instance?._userProfile is { CanShowAds: true } profile && !CanShowVideo(data, isCustom: false, needVideo: false)
            ? profile.GetAdsPlacementState(data)?.CycleStartDate + data.CycleDuration
            : null;

    /// <summary>Shows a video. It counts towards the limit even if it is closed early.</summary>
    public static ShowVideoTask ShowVideo(PlacementData data, bool isCustom)
    {
        var task = new ShowVideoTaskInternal();
        if (Instance is not { } manager || !manager.IsPlacementAvailable(data, isCustom, needVideo: true))
        {
            task.ThrowInternal(new ShowVideoException());
            return task;
        }
        var state = manager._userProfile!.GetAdsPlacementState(data)!;
        state.CycleCount++;
        AdsController.Instance.ShowRewardAd(rewarded => manager.Complete(state, rewarded, task));
        return task;
    }

    protected override void OnStart() => StartRoutine(WatchAvailability());

    private void Complete(PlacementState state, bool rewarded, ShowVideoTaskInternal task)
    {
        if (rewarded)
        {
            state.Pay(App.ServerTime);
            _userProfile!.ApplyAdsRewards(state.Data);
            Analytics.SendWatchAdsLog(((Data.DataRecord)state.Data).Name, state.CycleCount);
            _watchedAd?.Invoke(state.Data);
        }
        UpdateAvailability(state.Data);
        task.FinishInternal(rewarded);
    }

    private bool IsPlacementAvailable(PlacementData data, bool isCustom, bool needVideo)
    {
        if (_userProfile is not { CanShowAds: true } profile || profile.GetAdsPlacementState(data) is not { } state)
            return false;
        var now = App.ServerTime;
        if (state.CycleStartDate is not { } start || now - start > data.CycleDuration)
            state.Begin(now);
        return state.CycleCount < (isCustom ? data.CustomCycleLimitCount : data.CycleLimit)
            && (!needVideo || AdsController.Instance.IsLoadedReward.Value);
    }

    private void UpdateAvailability(PlacementData data)
    {
        var isAvailable = IsPlacementAvailable(data, isCustom: false, needVideo: true);
        if (_placementAvailabilityMap.TryGetValue(data, out var told) && told == isAvailable)
            return;
        _placementAvailabilityMap[data] = isAvailable;
        _adAvailabilityChanged?.Invoke(data, isAvailable);
    }

    private IEnumerator WatchAvailability()
    {
        yield return Wait.Seconds(CheckInterval);
        while (true)
        {
            if (_userProfile == null)
            {
                yield return null;
                continue;
            }
            foreach (var placement in _userProfile.AdsPlacements)
                UpdateAvailability(placement);
            yield return Wait.Seconds(CheckInterval);
        }
    }

    /// <summary>Completes when the reward was earned; is cancelled otherwise.</summary>
    public abstract class ShowVideoTask : Task;

    public sealed class ShowVideoException : Exception;

    private sealed class ShowVideoTaskInternal : ShowVideoTask
    {
        public void FinishInternal(bool ranToCompletion) => Finish(ranToCompletion);

        public void ThrowInternal(Exception e) => Throw(e);

        protected override bool ShouldObserveException(Exception error) =>
            error is not ShowVideoException && base.ShouldObserveException(error);
    }
}
