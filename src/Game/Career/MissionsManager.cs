using System.Collections;
using System.Globalization;
using Duskroll.Crates;
using Duskroll.Crates.Shops;
using Duskroll.Core.Managers;
using Duskroll.Data;
using Duskroll.Engine.Storage;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Services.Ads;
using Duskroll.Shop;
using Duskroll.Tracking;

namespace Duskroll.Career;

/// <summary>Knows the player's missions of today and his clan's of the week, and asks for them again whenever something may have moved
/// them.</summary>
public sealed partial class MissionsManager : AutoCreateManager<MissionsManager>, IMissionsManager
{
    /// <summary>Seconds before the server is asked again for what it hasn't told.</summary>
    private const float RetryTime = 2;

    /// <summary>A clock that is wrong makes a set's day end for ever: the questions come less and less often.</summary>
    private const float LongestRetryTime = 600;

    private const int BattlesOfTutorial = 4;

    private int _battles = -1;
    private bool _needToAskForDailyMission = true;
    private bool _needToAskForClanMission = true;
    private bool _isAsking;
    private DateTime _nextCheck;
    private float _checkTime = RetryTime;
    private bool _hasNewDailyMissionData;
    private bool _hasNewClanMissionData;
    private LocalProfile? _profile;
    private DateTime _fetched;

    /// <summary>New players fight first.</summary>
    public static bool DailyMissionEnabled => App.UserProfile is { Stats.Battles: > 1 };

    /// <summary>Whether the missions may show themselves. They don't interrupt who is being taught.</summary>
    public static bool AutoShowDailyMissions =>
        App.UserProfile is { } profile && (profile.Stats.Battles < BattlesOfTutorial || profile.ChestsTutorialDone)
            && profile.Stats.Battles > 2;

    /// <summary>The moment to teach the missions: true once, when the second battle has followed the first since it was last
    /// read.</summary>
    public bool DailyMissionTutorialTime
    {
        get
        {
            if (App.UserProfile is not { } profile)
                return false;
            var former = _battles;
            _battles = profile.Stats.Battles;
            // A beginner's battle can count as two.
            return former == 1 && _battles > 1;
        }
    }

    /// <summary>Something came that the player hasn't seen.</summary>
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

    /// <summary>Sends the question that is due, one at a time.</summary>
    public void AskForMissions()
    {
        if (!(_needToAskForDailyMission || _needToAskForClanMission) || _isAsking || App.UserProfile is not { } player
            || !App.GetMetagameHandlerClient().IsConnected)
            return;
        _isAsking = true;
        if (_needToAskForDailyMission)
        {
            _needToAskForDailyMission = false;
            StartRoutine(Ask(player), _ => _isAsking = false);
        }
        else
        {
            _needToAskForClanMission = false;
            StartRoutine(AskForClan(player), _ => _isAsking = false);
        }
    }

    /// <summary>What is still to be done today in battles of this mode.</summary>
    public static MissionData.Item? FindOpen(ModeData mode) =>
        Instance?.DailyMissions?.Items.FirstOrDefault(item => item.Data.Mode == mode && item.ShowProgressBar());

    /// <summary>What the day offers.</summary>
    public IEnumerable<MissionData.Item> Offered => (DailyMissions?.Items ?? []).Where(IsOffered);

    public int CountToCollect() =>
        (DailyMissions?.Items.Count(static item => item.CanCollect() && IsOffered(item)) ?? 0) + (HasClanMissionToCollect() ? 1 : 0);

    /// <summary>There is something to do today, or to take. What the legion still fights for can only be waited for.</summary>
    public bool HasSomethingToDo() =>
        DailyMissions?.Items.Any(static item => !item.Collected() && IsOffered(item)) == true || HasClanMissionToCollect();

    [Unused]
    public bool CollectedEveryMission() =>
        DailyMissions is { } set && set.Items.All(static item => item.Collected())
            && ClanMission?.mission is null or { RewardCollected: true };

    /// <summary>Hands over what a mission brought. It is the player's once the server has agreed.</summary>
    public Task<MissionData.Item> CollectDailyMissionReward(UniqueId mission) => this.StartTask<MissionData.Item>(Collect(mission));

    /// <summary>Takes over an answer, if there are missions in it. Those of the day don't wait for the clan's.</summary>
    public bool Take(Missions told)
    {
        if (App.UserProfile is not { } player || MissionsSet.Read(told.dailyMissions) is not { } set)
            return false;
        Adopt(set, player);
        AdoptClanMission(told.clanMission);
        return true;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        App.MenusLoaded += AskAgain;
        App.ServerSyncDone += Synced;
        AdsManager.WatchedAd += AskAgain;
    }

    protected override void OnDestroyed()
    {
        App.MenusLoaded -= AskAgain;
        App.ServerSyncDone -= Synced;
        AdsManager.WatchedAd -= AskAgain;
        Unfollow();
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
                WaitForNews(now);
            _needToAskForDailyMission |= isDayOver;
            _needToAskForClanMission |= isPhaseOver;
        }
        _needToAskForClanMission |= IsClanToBeAskedAgain(now);
        AskForMissions();
    }

    private void WaitForNews(DateTime now)
    {
        _nextCheck = now.AddSeconds(_checkTime);
        _checkTime = MathF.Min(2 * _checkTime, LongestRetryTime);
    }

    private void AskAgain(App.MenusScreen _) => _needToAskForDailyMission = true;

    private void AskAgain(PlacementData _) => _needToAskForDailyMission = true;

    /// <summary>The profile is another one now.</summary>
    private void Synced()
    {
        Unfollow();
        (_profile, _fetched) = (App.UserProfile, App.ServerTime);
        _profile?.ClanUpdated += OnClanUpdate;
        _profile?.Orders.StateChanged += OrderStateChanged;
        _needToAskForDailyMission = true;
    }

    private void Unfollow()
    {
        _profile?.ClanUpdated -= OnClanUpdate;
        _profile?.Orders.StateChanged -= OrderStateChanged;
    }

    /// <summary>A part that was made better counts.</summary>
    private void OrderStateChanged(Store.Order order)
    {
        if (order is { State: Store.OrderState.Claimed, Buyable: TankData.Item.BuyablePartUpgrade })
            _needToAskForDailyMission = true;
    }

    private IEnumerator Ask(LocalProfile player)
    {
        var request = App.AskForMission();
        yield return request;
        // His profile was fetched anew meanwhile.
        if (player != App.UserProfile)
            _needToAskForDailyMission = true;
        else if (request.Outcome is { } told && !Take(told))
        {
            yield return Wait.Seconds(RetryTime);
            _needToAskForDailyMission = true;
        }
    }

    /// <summary>The bars go on from where the player last saw them; on a new day they begin at nothing. The same again is no
    /// news.</summary>
    private void Adopt(MissionsSet set, LocalProfile player)
    {
        var former = DailyMissions;
        var isNewDay = former?.GivenDate != set.GivenDate;
        foreach (var item in set.Items)
            item.LastProgress = former == null ? item.Progress
                : isNewDay ? 0
                : former.Find(item.Data.UniqueId)?.LastProgress ?? 0;
        if (isNewDay)
            _checkTime = RetryTime;
        if (former == null || !former.HasSameAs(set))
            _hasNewDailyMissionData = App.State != App.AppState.Battle;
        DailyMissions = set;
        TellOfFormer(set, player);
        player.Touch();
    }

    /// <summary>What was done and not collected on its day comes with the first profile after it. The player is told once, in a later run,
    /// too.</summary>
    private void TellOfFormer(MissionsSet set, LocalProfile player)
    {
        var (kept, key) = (Host.Get<Preferences>(), $"MissionsDone_{player.PublicId}");
        if (kept.GetText(key).Split(' ') is [var end, .. var done]
            && DateTime.TryParse(end, CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind, out var date) && date != set.EndingDate)
        {
            if (date > _fetched)
                return;
            var rewards = done.Select(id => App.Missions.Get(UniqueId.Parse(id))?.Rewards).OfType<MissionReward>().ToList();
            App.GameEvents?.MissionsPaid(
                rewards.Sum(static reward => reward.SoftCurrency),
                rewards.Sum(static reward => reward.HardCurrency));
        }
        var waiting = set.Items.Where(static item => item.CanCollect()).Select(static item => $" {item.Data.UniqueId}").ToList();
        kept.Set(key, waiting.Count > 0 ? $"{set.EndingDate:O}{string.Concat(waiting)}" : "");
        kept.Save();
    }

    /// <summary>The season's coins are worth nothing before their shop is open to him; what he has done for them by then comes all the
    /// same.</summary>
    private static bool IsOffered(MissionData.Item item) => !item.Data.IsEvent || IntegralShopManager.Instance is { IsUnlcokActive: true };

    /// <summary>A good answer that doesn't confirm it yet is followed by another question; a refusal ends it.</summary>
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
                Take(set, item, told!.paidAt);
                OpenedCrates.Show(told!.crates, player!);
                yield return item;
            }
            yield return Wait.Seconds(RetryTime);
        }
    }

    /// <summary>Asked for twice, it is paid once; and to the profile that is current now: one that was fetched before this answer doesn't
    /// hold it. What was paid before, because its day was over, came with his profile.</summary>
    private void Take(MissionsSet set, MissionData.Item item, DateTime? paidAt)
    {
        if (App.UserProfile is not { } player || DailyMissions?.Find(item.Data.UniqueId) is { RewardCollected: true })
            return;
        // The row has shown what it brings.
        if (paidAt is { } time)
            player.GainSilently(() => player.GainLate(time, () => Pay(player, item.Data.Rewards)));
        Analytics.ClaimMission(item);
        var isSeen = !_hasNewDailyMissionData;
        Adopt(set, player);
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
