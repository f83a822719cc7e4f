using System.Collections;
using Duskroll.Core.Managers;
using Duskroll.Crates;
using Duskroll.Crates.Shops;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Services.Ads;
using Duskroll.Shop;
using Duskroll.Tracking;

namespace Duskroll.Career;

/// <summary>Caches the player's daily missions and his legion's weekly one, and fetches them again whenever their progress may have
/// changed.</summary>
public sealed partial class MissionsManager : AutoCreateManager<MissionsManager>, IMissionsManager
{
    /// <summary>Seconds before a failed request is retried.</summary>
    private const float RetryTime = 2;

    private const int BattlesOfTutorial = 4;

    /// <summary>For requests at the day's end: with a wrong device clock, the day is always over.</summary>
    private readonly Backoff _checkBackoff = new();

    private int _battles = -1;
    private bool _needToAskForDailyMission = true;
    private bool _needToAskForClanMission = true;
    private bool _isAsking;
    private DateTime _nextCheck;
    private bool _hasNewDailyMissionData;
    private bool _hasNewClanMissionData;
    private LocalProfile? _profile;

    /// <summary>False during the first battles.</summary>
    public static bool DailyMissionEnabled => App.UserProfile is { Stats.Battles: > 1 };

    /// <summary>True when missions may open by themselves. Not during the tutorial.</summary>
    public static bool AutoShowDailyMissions =>
        App.UserProfile is { } profile && (profile.Stats.Battles < BattlesOfTutorial || profile.ChestsTutorialDone)
            && profile.Stats.Battles > 2;

    /// <summary>True once, after the second battle: the time for the missions' tutorial.</summary>
    public bool DailyMissionTutorialTime
    {
        get
        {
            if (App.UserProfile is not { } profile)
                return false;
            var former = _battles;
            _battles = profile.Stats.Battles;
            // The count can skip a number: a beginner's battle may count twice.
            return former == 1 && _battles > 1;
        }
    }

    /// <summary>True when there is something that the player hasn't seen.</summary>
    public bool HasNewMissionData
    {
        get => _hasNewDailyMissionData || _hasNewClanMissionData;
        set => _hasNewDailyMissionData = _hasNewClanMissionData = value;
    }

    public MissionsSet? DailyMissions { get; private set; }

    [Unused]
    public TimeSpan DailyMissionsTimeRemaining =>
        DailyMissions is { } set && set.EndingDate - App.ServerTime is { Ticks: > 0 } left ? left : default;

    public void UpdateMission()
    {
        _needToAskForDailyMission = true;
        AskForMissions();
    }

    /// <summary>Sends the pending request, one at a time.</summary>
    public void AskForMissions()
    {
        if (!(_needToAskForDailyMission || _needToAskForClanMission) || _isAsking || App.IsSettling
            || App.UserProfile is not { } player || !App.GetMetagameHandlerClient().IsConnected)
            return;
        _isAsking = true;
        if (_needToAskForDailyMission)
        {
            _needToAskForDailyMission = false;
            StartRoutine(FetchMissions(player), _ => _isAsking = false);
        }
        else
        {
            _needToAskForClanMission = false;
            StartRoutine(FetchClanMission(player), _ => _isAsking = false);
        }
    }

    /// <summary>The player's unfinished mission for a mode, or null.</summary>
    public static MissionData.Item? FindOpen(ModeData mode) =>
        Instance?.DailyMissions?.Items.FirstOrDefault(item => item.Data.Mode == mode && item.ShowProgressBar());

    /// <summary>Today's missions that are available to the player.</summary>
    public IEnumerable<MissionData.Item> Offered => (DailyMissions?.Items ?? []).Where(IsOffered);

    public int CountToCollect() =>
        (DailyMissions?.Items.Count(static item => item.CanCollect() && IsOffered(item)) ?? 0) + (HasClanMissionToCollect() ? 1 : 0);

    /// <summary>True when missions are unfinished or rewards unclaimed. The legion's unfinished mission doesn't count.</summary>
    public bool HasSomethingToDo() =>
        DailyMissions?.Items.Any(static item => !item.Collected() && IsOffered(item)) == true || HasClanMissionToCollect();

    [Unused]
    public bool CollectedEveryMission() =>
        DailyMissions is { } set && set.Items.All(static item => item.Collected())
            && ClanMission?.mission is null or { RewardCollected: true };

    /// <summary>Claims a mission's reward; credited once the server has confirmed it.</summary>
    public Task<MissionData.Item> CollectDailyMissionReward(UniqueId mission) => this.StartTask<MissionData.Item>(Collect(mission));

    /// <summary>Applies an answer; returns false when it contains no missions. A missing legion mission doesn't matter.</summary>
    public bool Apply(Missions told)
    {
        if (App.UserProfile is not { } player || MissionsSet.Read(told.dailyMissions) is not { } set)
            return false;
        Replace(set, player);
        ApplyClanMission(told.clanMission);
        return true;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        App.MenusLoaded += RequestMissions;
        App.ServerSyncDone += Synced;
        AdsManager.WatchedAd += RequestMissions;
    }

    protected override void OnDestroyed()
    {
        App.MenusLoaded -= RequestMissions;
        App.ServerSyncDone -= Synced;
        AdsManager.WatchedAd -= RequestMissions;
        Unsubscribe();
    }

    protected override void OnFrame()
    {
        if (!DailyMissionEnabled || App.State == App.AppState.Battle)
            return;
        var now = App.ServerTime;
        if (now > _nextCheck)
        {
            var isDayOver = DailyMissions is { } set && now > set.EndingDate;
            var isPhaseOver = IsClanPhaseOver();
            if (isDayOver || isPhaseOver)
                _nextCheck = now.AddSeconds(_checkBackoff.Next());
            _needToAskForDailyMission |= isDayOver;
            _needToAskForClanMission |= isPhaseOver;
        }
        _needToAskForClanMission |= IsClanRetryDue(now);
        AskForMissions();
    }

    private void RequestMissions(App.MenusScreen _) => _needToAskForDailyMission = true;

    private void RequestMissions(PlacementData _) => _needToAskForDailyMission = true;

    /// <summary>Called when the profile was loaded again.</summary>
    private void Synced()
    {
        Unsubscribe();
        _profile = App.UserProfile;
        _profile?.ClanUpdated += OnClanUpdate;
        _profile?.Orders.StateChanged += OrderStateChanged;
        _needToAskForDailyMission = true;
    }

    private void Unsubscribe()
    {
        _profile?.ClanUpdated -= OnClanUpdate;
        _profile?.Orders.StateChanged -= OrderStateChanged;
    }

    /// <summary>Upgrades count for missions.</summary>
    private void OrderStateChanged(Store.Order order)
    {
        if (order is { State: Store.OrderState.Claimed, Buyable: TankData.Item.BuyablePartUpgrade })
            _needToAskForDailyMission = true;
    }

    private IEnumerator FetchMissions(LocalProfile player)
    {
        var request = App.AskForMission();
        yield return request;
        // The profile was loaded again meanwhile.
        if (player != App.UserProfile)
            _needToAskForDailyMission = true;
        else if (request.Outcome is { } told && !Apply(told))
        {
            yield return Wait.Seconds(RetryTime);
            _needToAskForDailyMission = true;
        }
    }

    /// <summary>Replaces the missions. Bars continue from where the player last saw them; on a new day they start at 0. Unchanged missions
    /// don't count as new.</summary>
    private void Replace(MissionsSet set, LocalProfile player)
    {
        var former = DailyMissions;
        var isNewDay = former?.GivenDate != set.GivenDate;
        foreach (var item in set.Items)
            item.LastProgress = former == null ? item.Progress
                : isNewDay ? 0
                : former.Find(item.Data.UniqueId)?.LastProgress ?? 0;
        if (isNewDay)
            _checkBackoff.Reset();
        if (former == null || !former.HasSameAs(set))
            _hasNewDailyMissionData = App.State != App.AppState.Battle;
        DailyMissions = set;
        player.Touch();
    }

    /// <summary>Missions for season coins are hidden until the player has unlocked their shop; they still count.</summary>
    private static bool IsOffered(MissionData.Item item) => !item.Data.IsEvent || IntegralShopManager.Instance is { IsUnlcokActive: true };

    /// <summary>Repeats the request until the server confirms the claim; a refusal ends it.</summary>
    private IEnumerator Collect(UniqueId mission)
    {
        var player = App.UserProfile;
        while (true)
        {
            var request = App.CollectDailyMissionReward(mission);
            yield return request;
            var told = request.Demand();
            var set = MissionsSet.Read(told) ?? throw new RefusedException();
            if (set.Find(mission) is { RewardCollected: true } item)
            {
                CreditReward(set, item, told!.paidAt);
                OpenedCrates.Show(told!.crates, player!);
                yield return item;
            }
            yield return Wait.Seconds(RetryTime);
        }
    }

    /// <summary>Credits the reward once, to the profile that is current now. <paramref name="paidAt"/> is null for one that the profile
    /// contains already.</summary>
    private void CreditReward(MissionsSet set, MissionData.Item item, DateTime? paidAt)
    {
        if (App.UserProfile is not { } player || DailyMissions?.Find(item.Data.UniqueId) is { RewardCollected: true })
            return;
        // The mission's entry has already animated the reward.
        if (paidAt is { } time)
            player.GainSilently(() => player.GainLate(time, () => Pay(player, item.Data.Rewards)));
        Analytics.ClaimMission(item);
        var isSeen = !_hasNewDailyMissionData;
        Replace(set, player);
        _hasNewDailyMissionData &= !isSeen;
    }

    private void Pay(LocalProfile player, MissionReward reward)
    {
        player.Gain(reward);
        foreach (var token in reward.Tokens)
        {
            if (App.UserProfileData.TankTokenDatas.Get(token.id) is not { } kind || token.amount <= 0)
                continue;
            _needToAskForDailyMission = true;
            if (kind is IntegralTokenData)
                Analytics.GetIntegralChannelThinkingLogEvent("FinishMission", token.amount);
        }
    }
}
