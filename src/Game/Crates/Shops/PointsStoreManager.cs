/*
 * Turns several triggers into one request at a time. A return to the menus, a finished server sync
 * or a claimed order of certain kinds only sets a flag, and OnFrame polls that flag through
 * AskForMissions. FetchMissions then replaces the mission set, or waits and sets the flag again
 * after a failure.
 */
using System.Collections;
using Duskroll.Career;
using Duskroll.Core.Managers;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Shop;

namespace Duskroll.Crates.Shops;

/// <summary>Caches the missions of the points store while it is open, and fetches them when their progress may have changed. Retries with
/// increasing delays.</summary>
public sealed class PointsStoreManager : AutoCreateManager<PointsStoreManager>
{
    private readonly Backoff _backoff = new();

    private Dictionary<string, int> _claimedLog = [];
    private bool _needToAskForPointsStoreMission = true;
    private bool _isAsking;
    private LocalProfile? _profile;

    /// <summary>Null before the first answer.</summary>
    public PointsStoreDailyMissionSet? Missions { get; private set; }

    public void AskForMissions()
    {
        // The flag stays set while the store is unavailable or no profile is loaded, so the
        // request goes out once both are there.
        if (_isAsking || !_needToAskForPointsStoreMission || App.UserProfile == null || !App.ActivityData.IsPointsStoreAvailable)
            return;
        (_isAsking, _needToAskForPointsStoreMission) = (true, false);
        // The flag was cleared before the start, so a trigger that arrives during the request
        // survives and causes another one afterwards.
        StartRoutine(FetchMissions(), _ => _isAsking = false);
    }

    /// <summary>Skips missions unknown to the game's data.</summary>
    public static PointsStoreDailyMissionSet UnwrapPointsStoreMissions(PointsStoreData data) => new(data.lastUpdate,
        from told in (data.dailyMissions ?? []).Values
        let mission = App.Missions.Get(told.missionId)
        where mission != null
        select mission.CreateItem().Reach(told.progress, told.targetValue, told.rewardCollected));

    protected override void OnCreated()
    {
        base.OnCreated();
        App.MenusLoaded += RequestMissions;
        App.ServerSyncDone += Synced;
    }

    protected override void OnDestroyed()
    {
        App.MenusLoaded -= RequestMissions;
        App.ServerSyncDone -= Synced;
        _profile?.Orders.StateChanged -= OrderStateChanged;
    }

    protected override void OnFrame() => AskForMissions();

    private void RequestMissions(App.MenusScreen _) => _needToAskForPointsStoreMission = true;

    private void Synced()
    {
        // The handler is taken off the old profile before the field changes; otherwise it would
        // stay attached there, or be attached twice if the profile is the same.
        _profile?.Orders.StateChanged -= OrderStateChanged;
        _profile = App.UserProfile;
        _profile?.Orders.StateChanged += OrderStateChanged;
        _needToAskForPointsStoreMission = true;
    }

    /// <summary>
    /// The |= keeps a request that is already pending when an unrelated order changes.
    /// </summary>
    private void OrderStateChanged(Store.Order order) => _needToAskForPointsStoreMission |=
        order is { State: Store.OrderState.Claimed, Buyable: TankData.Item.BuyablePartUpgrade or PackItemData.Item };

    private IEnumerator FetchMissions()
    {
        var request = App.AskforPointsStoreMission();
        yield return request;
        if (request.Outcome is { } told)
        {
            var set = UnwrapPointsStoreMissions(told);
            // Called for its side effect: the new missions take over the higher LastProgress, so 0
            // against an earlier 0.4 becomes 0.4. The result isn't needed, as the new set is
            // stored either way.
            if (Missions != null)
                set.HasSameAs(Missions);
            (Missions, _claimedLog) = (set, told.claimedLog ?? []);
            _backoff.Reset();
            yield break;
        }
        // The wait is part of the routine, so _isAsking stays true and blocks other requests until
        // it is over.
        yield return Wait.Seconds(_backoff.Next());
        _needToAskForPointsStoreMission = true;
    }
}
