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

/// <summary>Follows the missions of the points store while that is open, and asks again when something may have moved them. What fails is
/// asked again later and later.</summary>
public sealed class PointsStoreManager : AutoCreateManager<PointsStoreManager>
{
    private const float RetryTime = 2;
    private const float LongestRetryTime = 600;

    private Dictionary<string, int> _claimedLog = [];
    private bool _needToAskForPointsStoreMission = true;
    private float _dmCheckExpireSecondsThreshold = RetryTime;
    private bool _isAsking;
    private LocalProfile? _profile;

    /// <summary>None before the first answer.</summary>
    public PointsStoreDailyMissionSet? Missions { get; private set; }

    public void AskForMissions()
    {
        if (_isAsking || !_needToAskForPointsStoreMission || App.UserProfile == null || !App.ActivityData.IsPointsStoreAvailable)
            return;
        (_isAsking, _needToAskForPointsStoreMission) = (true, false);
        StartRoutine(Ask(), _ => _isAsking = false);
    }

    /// <summary>Missions that the game doesn't know are left out.</summary>
    public static PointsStoreDailyMissionSet UnwrapPointsStoreMissions(PointsStoreData data) => new(data.lastUpdate,
        from told in (data.dailyMissions ?? []).Values
        let mission = App.Missions.Get(told.missionId)
        where mission != null
        select mission.CreateItem().Reach(told.progress, told.targetValue, told.rewardCollected));

    protected override void OnCreated()
    {
        base.OnCreated();
        App.MenusLoaded += AskAgain;
        App.ServerSyncDone += Synced;
    }

    protected override void OnDestroyed()
    {
        App.MenusLoaded -= AskAgain;
        App.ServerSyncDone -= Synced;
        _profile?.Orders.StateChanged -= OrderStateChanged;
    }

    protected override void OnFrame() => AskForMissions();

    private void AskAgain(App.MenusScreen _) => _needToAskForPointsStoreMission = true;

    private void Synced()
    {
        _profile?.Orders.StateChanged -= OrderStateChanged;
        _profile = App.UserProfile;
        _profile?.Orders.StateChanged += OrderStateChanged;
        _needToAskForPointsStoreMission = true;
    }

    private void OrderStateChanged(Store.Order order) =>
        _needToAskForPointsStoreMission |= order is { State: Store.OrderState.Claimed, Buyable: TankData.Item.BuyablePartUpgrade
            or PackItemData.Item };

    private IEnumerator Ask()
    {
        var request = App.AskforPointsStoreMission();
        yield return request;
        if (request.Outcome is { } told)
        {
            var set = UnwrapPointsStoreMissions(told);
            if (Missions != null)
                set.HasSameAs(Missions);
            (Missions, _claimedLog, _dmCheckExpireSecondsThreshold) = (set, told.claimedLog ?? [], RetryTime);
            yield break;
        }
        yield return Wait.Seconds(_dmCheckExpireSecondsThreshold);
        _dmCheckExpireSecondsThreshold = MathF.Min(2 * _dmCheckExpireSecondsThreshold, LongestRetryTime);
        _needToAskForPointsStoreMission = true;
    }
}
