using System.Globalization;
using Duskroll.Career;
using Duskroll.Events;
using Duskroll.Players.Records;

namespace Duskroll.Players;

// The player's part in the timed activities.
public sealed partial class LocalProfile : IParticipant
{
    private Dictionary<int, MilitaryMerit>? _allMilitaryMerit;
    private List<string>? _pellixSaveUrl;

    /// <summary>For every activity that started, whether the player's kind of payer takes part. Null until the server told them.</summary>
    public ActivityLogs? ActivityLogs { get; set => Change(ref field, value); }

    /// <summary>The logs hold what the server does not know yet.</summary>
    public bool ActivityLogsChanged { get; set => Change(ref field, value); }

    /// <summary>The logs are on their way to the server.</summary>
    public bool isPendingSyncActivityLogs { get; private set => Change(ref field, value); }

    /// <summary>The week by which the weekly activities turn.</summary>
    public int ResourcesActivityWeek { get; set => Change(ref field, value); }

    float IParticipant.SilverRate => (float)League.RewardWin / App.Leagues[0].RewardWin;

    int IParticipant.Week => ResourcesActivityWeek;

    string IParticipant.GameVersion => BuildInfo.AppVersion;

    DateTime IParticipant.Now => App.ServerTime;

    /// <summary>What the player has not been shown yet doesn't get lost with the profile that was fetched anew.</summary>
    internal void TakeOverNotices(LocalProfile? former)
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
        // The record doesn't hold them. Without them a new connection would close the windows of a running order.
        _allMilitaryMerit = former._allMilitaryMerit;
        (CheckIn, Christmas) = (former.CheckIn, former.Christmas);
    }

    /// <summary>The week's calendar, as the server told it last.</summary>
    public NewCheckInEvent? CheckIn { get; set => Change(ref field, value); }

    /// <summary>The calendar of Christmas, with a gift in it that the player has not seen yet.</summary>
    public XmasEvent? Christmas { get; set => Change(ref field, value); }

    /// <summary>What the player paid during each recharge activity, by its start.</summary>
    public Dictionary<string, UserProfile.AccRechargeData> AccRecharge { get; set => Change(ref field, value); } = [];

    /// <summary>The recharge targets that are reached.</summary>
    public List<string> avaiableAccRewards { get; private set => Change(ref field, value); } = [];

    /// <summary>The packs whose offer was shown already.</summary>
    public Dictionary<UniqueId, bool> alreadyShowedByPack { get; } = [];

    public FortuneTower? FortuneTowerData { get; set => Change(ref field, value); }

    public NewPlayerScoreEvent? NewPlayerScoreData { get; set => Change(ref field, value); }

    public DateTime? ClaimInviteRewardsTime { get; set => Change(ref field, value); }

    /// <summary>The links of the cross-promotion that were rewarded already.</summary>
    public List<string> PellixSaveUrl
    {
        get => _pellixSaveUrl ??= [];
        set => Change(ref _pellixSaveUrl, value);
    }

    /// <summary>The merit pass by track.</summary>
    public Dictionary<int, MilitaryMerit> AllMilitaryMeritData => _allMilitaryMerit ??= [];

    /// <summary>The player's recharge record of the running activity; one marked as fake when there is none.</summary>
    public UserProfile.AccRechargeData CurrentAccRecharge =>
        AccRecharge.GetValueOrDefault(App.ActivityData.totalRechargeActivity?.startDate ?? "")
            ?? new UserProfile.AccRechargeData { isFake = true };

    public Metagame.TotalRechargeActivityData? AvailableAccRechargePoolData =>
        App.ActivityData.totalRechargeActivity?.pools?.GetValueOrDefault(CurrentAccRecharge.poolId);

    /// <summary>By the trusted clock: invitations are the one thing here that does not follow the server's time.</summary>
    public bool CanClaimInviteRewards => ClaimInviteRewardsTime is not { } time || time < App.TrustedTime;

    /// <summary>The state of a merit track; of the dated one only within its dates.</summary>
    public MilitaryMerit? GetMilitaryMeritData(int category) => AllMilitaryMeritData.GetValueOrDefault(category) switch
    {
        { } merit when category == Activity.MilitaryMeritCategory_0 => merit,
        { } merit when category == Activity.MilitaryMeritCategory_1 && merit.IsInactivityTime() => merit,
        _ => null,
    };

    /// <summary>The steps of a merit track in the version that the player began.</summary>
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
