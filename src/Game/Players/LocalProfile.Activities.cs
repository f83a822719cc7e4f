using System.Globalization;
using Duskroll.Career;
using Duskroll.Events;
using Duskroll.Players.Records;

namespace Duskroll.Players;

// The player's participation in timed activities.
public sealed partial class LocalProfile : IParticipant
{
    private Dictionary<int, MilitaryMerit>? _allMilitaryMerit;
    private List<string>? _pellixSaveUrl;

    /// <summary>Records for each started activity whether the player's payer type takes part. Null until the server has sent
    /// them.</summary>
    public ActivityLogs? ActivityLogs { get; set => Change(ref field, value); }

    /// <summary>True when the logs contain changes that haven't been sent to the server.</summary>
    public bool ActivityLogsChanged { get; set => Change(ref field, value); }

    /// <summary>True while the logs are being sent.</summary>
    public bool isPendingSyncActivityLogs { get; private set => Change(ref field, value); }

    /// <summary>Current week of the weekly activities.</summary>
    public int ResourcesActivityWeek { get; set => Change(ref field, value); }

    float IParticipant.SilverRate => (float)League.RewardWin / App.Leagues[0].RewardWin;

    int IParticipant.Week => ResourcesActivityWeek;

    string IParticipant.GameVersion => BuildInfo.AppVersion;

    DateTime IParticipant.Now => App.ServerTime;

    /// <summary>Copies pending notifications and data that a reloaded profile lacks from the former profile.</summary>
    internal void CopyPendingNotices(LocalProfile? former)
    {
        if (former?.Id != Id)
        {
            FindWeekendReward();
            return;
        }
        (WeekendActivityReward, WeekendActivityBattleReward, RewardsNumber) =
            (former.WeekendActivityReward, former.WeekendActivityBattleReward, former.RewardsNumber);
        (DailyChestRewardsData, DailyChestData) = (former.DailyChestRewardsData, former.DailyChestData);
        ChestSlots?.Prize = former.ChestSlots?.Prize;
        (IsOnHook, IsNegativeBattle) = (former.IsOnHook, former.IsNegativeBattle);
        // Merits aren't part of the server's record. Without them, windows of a running order would close after a reconnect.
        _allMilitaryMerit = former._allMilitaryMerit;
        (CheckIn, Christmas) = (former.CheckIn, former.Christmas);
        // Squads are loaded after the sign-in.
        _currentParty = former._currentParty;
        MissionsPay ??= former.MissionsPay;
    }

    /// <summary>Rewards of finished missions that the server has paid after their day, until home has shown them.</summary>
    public Email.Annex? MissionsPay { get; set; }

    /// <summary>Moves the pay from a record that may be fetched again before it is used: the server tells of it only once.</summary>
    internal void TakeMissionsPay(UserProfile record)
    {
        if (record.missionsPay is { } pay)
            (MissionsPay ??= new()).Add(pay);
        record.missionsPay = null;
    }

    /// <summary>The check-in calendar that was loaded last.</summary>
    public NewCheckInEvent? CheckIn { get; set => Change(ref field, value); }

    /// <summary>The Christmas calendar, while it holds a reward that the player hasn't seen.</summary>
    public XmasEvent? Christmas { get; set => Change(ref field, value); }

    /// <summary>The player's payments in each recharge activity, by the activity's start date.</summary>
    public Dictionary<string, UserProfile.AccRechargeData> AccRecharge { get; set => Change(ref field, value); } = [];

    /// <summary>Recharge targets that the player has reached.</summary>
    public List<string> avaiableAccRewards { get; private set => Change(ref field, value); } = [];

    /// <summary>Packs whose offer has already been shown.</summary>
    public Dictionary<UniqueId, bool> alreadyShowedByPack { get; } = [];

    public FortuneTower? FortuneTowerData { get; set => Change(ref field, value); }

    public NewPlayerScoreEvent? NewPlayerScoreData { get; set => Change(ref field, value); }

    public DateTime? ClaimInviteRewardsTime { get; set => Change(ref field, value); }

    /// <summary>URLs of other games whose visit has been rewarded.</summary>
    public List<string> PellixSaveUrl
    {
        get => _pellixSaveUrl ??= [];
        set => Change(ref _pellixSaveUrl, value);
    }

    /// <summary>Progress of the orders, by category.</summary>
    public Dictionary<int, MilitaryMerit> AllMilitaryMeritData => _allMilitaryMerit ??= [];

    /// <summary>Payments in the current recharge activity; a record with isFake set when there are none.</summary>
    public UserProfile.AccRechargeData CurrentAccRecharge =>
        AccRecharge.GetValueOrDefault(App.ActivityData.totalRechargeActivity?.startDate ?? "")
            ?? new UserProfile.AccRechargeData { isFake = true };

    public Metagame.TotalRechargeActivityData? AvailableAccRechargePoolData =>
        App.ActivityData.totalRechargeActivity?.pools?.GetValueOrDefault(CurrentAccRecharge.poolId);

    /// <summary>Compared with the trusted clock instead of the server's time, unlike everything else here.</summary>
    public bool CanClaimInviteRewards => ClaimInviteRewardsTime is not { } time || time < App.TrustedTime;

    /// <summary>Progress of an order category. The seasonal category only exists between its dates.</summary>
    public MilitaryMerit? GetMilitaryMeritData(int category) => AllMilitaryMeritData.GetValueOrDefault(category) switch
    {
        { } merit when category == Activity.MilitaryMeritCategory_0 => merit,
        { } merit when category == Activity.MilitaryMeritCategory_1 && merit.IsInactivityTime() => merit,
        _ => null,
    };

    /// <summary>Steps of an order category, in the version that the player has started with.</summary>
    public List<Metagame.MilitaryMeritContent>? GetMilitaryMeritContentsByVersion(int category)
    {
        if (GetMilitaryMeritData(category) is not { } merit || App.ActivityData.GetMilitaryMerit(category) is not { } track)
            return null;
        var versions = string.IsNullOrEmpty(merit.version) ? null : track.rewardsByVersion;
        return versions?.Find(version => version.version == merit.version)?.contents ?? track.contents;
    }

    public void UpdateAvaiableAccRewards()
    {
        var total = Number(CurrentAccRecharge.totalRecharge);
        avaiableAccRewards =
            [.. (AvailableAccRechargePoolData?.contents ?? []).Select(c => c.target ?? "").Where(target => Number(target) < total)];

        static decimal? Number(string text) =>
            decimal.TryParse(text, NumberStyles.Number, CultureInfo.InvariantCulture, out var number) ? number : null;
    }
}
