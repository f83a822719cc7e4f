/*
 * Keeps the local player's current set of daily missions and credits the rewards of collected
 * ones. Events, UpdateMission and the set's expiry raise _needToAskForDailyMission, and
 * AskForMissions, which OnFrame calls, turns that flag into one request at a time, run by Ask. Ask
 * and Collect both pass a received set to Adopt, which replaces DailyMissions. After waiting, they
 * compare the player they began with to App.UserProfile, because the account may have changed
 * meanwhile.
 */
using System.Collections;
using Duskroll.Core.Managers;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Tracking;

namespace Duskroll.Events;

/// Knows the player's missions of today, and asks for them again whenever something may have moved them.
public sealed class MissionsManager : AutoCreateManager<MissionsManager>, IMissionsManager
{
    /// Seconds before the server is asked again for what it hasn't told.
    private const float RetryTime = 2;

    private bool _needToAskForDailyMission = true;
    private bool _isAsking;
    private DateTime _nextCheck;

    /// New players fight first.
    public static bool DailyMissionEnabled => App.UserProfile is { Stats.Battles: > 1 };

    public MissionsSet? DailyMissions { get; private set; }

    public TimeSpan DailyMissionsTimeRemaining => DailyMissions is { } set && set.EndingDate - App.ServerTime is { Ticks: > 0 } left ? left : default;

    /// <summary>
    /// While a request is under way, the call below returns at once, but the flag stays raised, so
    /// a later frame sends another request.
    /// </summary>
    public void UpdateMission()
    {
        _needToAskForDailyMission = true;
        AskForMissions();
    }

    /// Sends the question that is due.
    public void AskForMissions()
    {
        if (!_needToAskForDailyMission || _isAsking || App.UserProfile is not { } player || !App.GetMetagameHandlerClient().IsConnected)
            return;
        (_needToAskForDailyMission, _isAsking) = (false, true);
        // Ask has several exits, so _isAsking is cleared here at its end and not at each of them.
        StartRoutine(Ask(player), _ => _isAsking = false);
    }

    public int CountToCollect() => DailyMissions?.Items.Count(static item => item.CanCollect()) ?? 0;

    /// Hands over what a mission brought. It is the player's once the server has agreed.
    public Routine CollectDailyMissionReward(UniqueId mission) => StartRoutine(Collect(mission));

    protected override void OnCreated()
    {
        base.OnCreated();
        App.MenusLoaded += AskAgain;
        App.ServerSyncDone += AskAgain;
    }

    protected override void OnDestroyed()
    {
        App.MenusLoaded -= AskAgain;
        App.ServerSyncDone -= AskAgain;
    }

    protected override void OnFrame()
    {
        if (!DailyMissionEnabled || App.State == App.AppState.Battle)
            return;
        // An expired set raises the flag again every RetryTime until a set with a later end
        // arrives. For a set that ended at 12:00:00, a check at 12:00:01 puts the next one after
        // 12:00:03.
        if (DailyMissions is { } set && App.ServerTime is var now && now > set.EndingDate && now > _nextCheck)
            (_needToAskForDailyMission, _nextCheck) = (true, now.AddSeconds(RetryTime));
        AskForMissions();
    }

    private void AskAgain(App.MenusScreen _) => AskAgain();

    private void AskAgain() => _needToAskForDailyMission = true;

    private IEnumerator Ask(LocalProfile player)
    {
        var request = App.AskForMission();
        yield return request;
        // A failed request isn't repeated from here: the flag stays down until an event,
        // UpdateMission or the expiry check raises it.
        if (request.IsFaulted || request.Result is not { } told || player != App.UserProfile)
            yield break;
        if (MissionsSet.Read(told.dailyMissions) is { } set)
        {
            Adopt(set, player);
            yield break;
        }
        // The answer held no readable missions. _isAsking stays true during this wait, which holds
        // back other requests.
        yield return Wait.Seconds(RetryTime);
        _needToAskForDailyMission = true;
    }

    /// The bars go on from where the player last saw them.
    private void Adopt(MissionsSet set, LocalProfile player)
    {
        // Must run before DailyMissions is replaced, since it reads the old set. The first set
        // starts at its present progress; later, a mission last seen at 0.4 and now at 0.7 keeps
        // 0.4, and one that wasn't in the old set starts from 0.
        foreach (var item in set.Items)
            item.LastProgress = DailyMissions == null ? item.Progress : DailyMissions.Find(item.Data.UniqueId)?.LastProgress ?? 0;
        DailyMissions = set;
        player.Touch();
    }

    /// A good answer that doesn't confirm it yet is followed by another question; a refusal ends it.
    private IEnumerator Collect(UniqueId mission)
    {
        while (App.UserProfile is { } player && DailyMissions?.Find(mission) is { RewardCollected: false })
        {
            var request = App.CollectDailyMissionReward(mission);
            yield return request;
            if (request.IsFaulted || MissionsSet.Read(request.Result) is not { } set)
                yield break;
            if (set.Find(mission) is { RewardCollected: true } item && player == App.UserProfile)
            {
                Pay(player, item.Data.Rewards);
                Analytics.ClaimMission(item);
                Adopt(set, player);
                yield break;
            }
            yield return Wait.Seconds(RetryTime);
        }
    }

    private void Pay(LocalProfile player, MissionReward reward)
    {
        player.HardCurrency += reward.HardCurrency;
        player.SoftCurrency += reward.SoftCurrency;
        player.Energy += reward.Energy;
        player.TechPoints += reward.GlobalTechPoints;
        player.VipPoints += reward.VipPoints;
        player.Stats = player.Stats with { Score = player.Stats.Score + reward.Score };
        // Tokens aren't added to the profile here, unlike the amounts above; the inventory is
        // requested instead.
        if (reward.Tokens.Count > 0)
            App.GetInventory();
    }
}
