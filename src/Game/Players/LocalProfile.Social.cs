using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Players.Records;
using Duskroll.Shop;
using Duskroll.Tracking;

namespace Duskroll.Players;

// Medals, clan, party, tournaments and bans.
public sealed partial class LocalProfile
{
    private const float ApplicationCheckInterval = 10;

    private FriendlyBattleParty.Party? _currentParty;
    private UserTournaments? _tournaments;
    private float _timer;

    public event Action? MedalsChanged;

    /// <summary>Raised when the clan's data have been reloaded.</summary>
    public event Action? ClanUpdated;

    /// <summary>Raised when the player has joined or left a clan.</summary>
    public event Action? ClanChanged;

    public event Action? CurrentPartyChanged;

    public event Action? TournamentsUpdated;

    /// <summary>The clan whose missions the player's battles contribute to.</summary>
    public UniqueId ClanIdContributingTo { get; set => Change(ref field, value); }

    public DateTime LastClanMissionContributionDate { get; set => Change(ref field, value); }

    /// <summary>True when battles contribute to the player's own clan.</summary>
    public bool ContributingToClan => ClanId != UniqueId.Empty && HasClan
        && ClanMissionData.IsContributor(ClanId, ClanIdContributingTo, LastClanMissionContributionDate, App.ServerTime);

    /// <summary>When battles start to contribute to a newly joined clan.</summary>
    public DateTime ContributesFrom => ClanMissionData.ContributesFrom(LastClanMissionContributionDate);

    /// <summary>The squad that the player is in.</summary>
    public FriendlyBattleParty.Party? CurrentParty
    {
        get => _currentParty;
        set
        {
            Change(ref _currentParty, value);
            CurrentPartyChanged?.Invoke();
        }
    }

    public bool HasParty => _currentParty != null;

    public FriendlyBattleParty.Party.Member? CurrentPartyMembership => _currentParty?.members?.Find(member => member.publicId == PublicId);

    [Unused]
    public bool IsMemberOfParty => CurrentPartyMembership != null;

    public UserTournaments? Tournaments
    {
        get => _tournaments;
        set
        {
            Change(ref _tournaments, value);
            TournamentsUpdated?.Invoke();
        }
    }

    /// <summary>True when a finished tournament has rewards to collect.</summary>
    public bool HasCupToCollect => Tournaments?.tournaments?.Exists(static run => run.pendingAcknowledgeEnd) == true;

    public DateTime? BannedUntil { get; set => Change(ref field, value); }

    public DateTime? BannedFromChatUntil { get; set => Change(ref field, value); }

    public bool IsBanned => BannedUntil > App.ServerTime;

    public bool IsBannedFromChat => BannedFromChatUntil > App.ServerTime;

    /// <summary>True when nothing but its price, or VIP, keeps the player from buying the tank.</summary>
    public bool HasOpened(TankData tank) =>
        IsRankUnlocked(tank) && HasMedalRequirements(tank.MedalsRequirements) && MilitaryToken >= tank.RequireMilitaryNumber;

    /// <summary>Returns whether the player has what the tank requires besides its rank and its price: medals, and VIP.</summary>
    public bool MeetsRequirements(TankData tank) =>
        HasMedalRequirements(tank.MedalsRequirements) && (!tank.RequiresPremium || HasVip);

    /// <summary>Returns whether the player has each required medal, or a higher one.</summary>
    public bool HasMedalRequirements(IEnumerable<MedalData>? medals) =>
        medals == null || medals.All(required => Medals?.Exists(held => required.IsFulfilledBy(held.UniqueId)) == true);

    /// <summary>Returns whether the player has the medals required for the pack's tank.</summary>
    public bool IsPackUnlockedTournamentMedal(Store.IBuyable pack) =>
        HasMedalRequirements(
            pack.Claimables.OfType<TankData.Item>().FirstOrDefault(tank => tank.Data.MedalsRequirements.Any())?.Data.MedalsRequirements);

    public bool AddMedal(UniqueId medalId)
    {
        if (Medals?.Exists(held => held.UniqueId == medalId) == true || App.Medals.FirstOrDefault(medalId, null) is not { } medal)
            return false;
        (Medals ??= []).Add(medal);
        Touch();
        MedalsChanged?.Invoke();
        return true;
    }

    /// <summary>Raises the events for reloaded clan data.</summary>
    public void ClanFinishedUpdate(bool changedClan)
    {
        ClanName = PlayerClan?.Clan?.name;
        Touch();
        ClanUpdated?.Invoke();
        if (!changedClan || ClanChanged == null)
            return;
        if (PlayerClan?.Clan is { } clan)
            Analytics.JoinedClan(clan);
        else
            Analytics.LeftClan();
        ClanChanged();
    }

    /// <summary>Polls the server for the answer to an application. Call this each frame.</summary>
    [Unused]
    public void CheckIfApplicationAccepted()
    {
        if (PlayerClan?.PendingApplications is not { Count: > 0 })
            return;
        _timer += Host.Current.Clock.Delta;
        if (_timer <= ApplicationCheckInterval)
            return;
        _timer = 0;
        App.ProfileServer?.UpdatePlayerClan();
    }

    /// <summary>Replaces the tournament's state and moves it to the end of the list.</summary>
    public void UpdateTournament(UserTournament tournament)
    {
        var tournaments = (_tournaments ??= new UserTournaments()).tournaments ??= [];
        if (tournaments.FindIndex(t => t.tournamentId == tournament.tournamentId) is var former and >= 0)
            tournaments.RemoveAt(former);
        tournaments.Add(tournament);
        Touch();
        TournamentsUpdated?.Invoke();
    }
}
