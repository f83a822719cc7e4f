using System.Collections;
using System.Text.Json.Nodes;
using Duskroll.Battle.Net;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>The open squads of the player's clan, as the server tells them, and the player's own among them.</summary>
public sealed class BattleInvitesMessageController : Component
{
    /// <summary>A squad with more has no place left.</summary>
    private const int MostToJoin = 3;

    private readonly List<FriendlyBattleParty.Party> _battleItems = [];
    private LocalProfile? _profile;
    private int _fetches;

    /// <summary>A squad has come since the player last saw them.</summary>
    public bool HasNews { get; private set; }

    /// <summary>The clan's squads are being fetched.</summary>
    public bool IsAsking => _fetches > 0;

    /// <summary>The newest first.</summary>
    public IReadOnlyList<FriendlyBattleParty.Party> Parties => _battleItems;

    /// <summary>The player sees them.</summary>
    public void MarkSeen()
    {
        if (!HasNews)
            return;
        HasNews = false;
        App.UserProfile?.Touch();
    }

    /// <summary>Asks for the clan's squads anew; who has no clan has none.</summary>
    public void GetParties()
    {
        if (App.UserProfile?.PlayerClan?.Clan is { } clan)
            StartRoutine(Fetch(clan.publicId));
        else
            ForgetAll();
    }

    /// <summary>The squad in which somebody is, if it has a place.</summary>
    public FriendlyBattleParty.Party? FindSquadOf(Predicate<FriendlyBattleParty.Party.Member> isWanted) =>
        _battleItems.Find(party => CanJoin(party) && party.members!.Exists(isWanted));

    /// <summary>Joins the fullest squad that has a place, if there is one.</summary>
    public IEnumerator AutomaticallyJoinExistentParty()
    {
        yield return Wait.While(() => IsAsking);
        var best = _battleItems.Where(CanJoin).MaxBy(party => party.members!.Count);
        if (best != null)
            yield return Join(best);
    }

    public static bool CanJoin(FriendlyBattleParty.Party party) => party.members is { Count: > 0 and <= MostToJoin };

    /// <summary>It is over when the player is in, or isn't.</summary>
    public IEnumerator Join(FriendlyBattleParty.Party party)
    {
        if (App.UserProfile is not { CurrentParty: null } player)
            yield break;
        yield return App.JoinFriendlyBattleParty(party.party, player.ClanId);
        // Its leader may have gone into battle since the answer.
        yield return Fetch(player.ClanId);
    }

    /// <summary>What the server tells of one squad; without members it is gone.</summary>
    public void UpdateParty(JsonObject? push)
    {
        if (Json.Read<FriendlyBattleParty.Party>(push?["action"]) is not { } party || App.UserProfile is not { } player)
            return;
        var (place, isOwn) = (_battleItems.FindIndex(known => known.party == party.party), player.CurrentParty?.party == party.party);
        if (IsIn(party, player))
            player.CurrentParty = party;
        else if (isOwn)
            player.CurrentParty = null;
        if (place >= 0 && party.members is { Count: > 0 })
            _battleItems[place] = party;
        else if (place >= 0)
            Forget(place);
        else if (party.members is { Count: > 0 })
            Show(party);
        player.Touch();
    }

    protected override void OnCreated()
    {
        App.PartyUpdated += UpdateParty;
        App.MenusLoaded += Register;
        App.ServerSyncDone += Register;
        Register();
    }

    protected override void OnDestroyed()
    {
        App.PartyUpdated -= UpdateParty;
        App.MenusLoaded -= Register;
        App.ServerSyncDone -= Register;
        _profile?.ClanChanged -= GetParties;
    }

    private void Register(App.MenusScreen screen) => Register();

    private void Register()
    {
        if (App.UserProfile is not { } player)
            return;
        _profile?.ClanChanged -= GetParties;
        _profile = player;
        _profile.ClanChanged += GetParties;
        GetParties();
    }

    private IEnumerator Fetch(UniqueId clan)
    {
        _fetches++;
        try
        {
            yield return App.GetMetagameHandlerClient().AskNewest("party.update", () => App.GetPartiesForClan(clan), Take);
        }
        finally
        {
            _fetches--;
        }
    }

    private void Take(Task<FriendlyBattleParty.Parties?> answer)
    {
        _battleItems.Clear();
        HasNews &= answer.Outcome?.parties is { Count: > 0 };
        if (answer.Outcome?.parties is not { } parties || App.UserProfile is not { } player)
            return;
        if (player.CurrentParty is { } current && !parties.Exists(party => party.party == current.party))
            player.CurrentParty = null;
        foreach (var party in parties)
        {
            if (IsIn(party, player))
                player.CurrentParty = party;
            Show(party);
        }
        player.Touch();
    }

    /// <summary>Nobody is in a squad without his clan.</summary>
    private void ForgetAll()
    {
        _battleItems.Clear();
        HasNews = false;
        if (App.UserProfile is { HasParty: true } player)
            player.CurrentParty = null;
    }

    /// <summary>It is over. Without any other nothing is new.</summary>
    private void Forget(int place)
    {
        _battleItems.RemoveAt(place);
        HasNews &= _battleItems.Count > 0;
    }

    private static bool IsIn(FriendlyBattleParty.Party party, LocalProfile player) =>
        party.members?.Exists(member => member.publicId == player.PublicId) == true;

    private void Show(FriendlyBattleParty.Party party)
    {
        _battleItems.Insert(0, party);
        if (party.members is not [var first, ..] || first.publicId == App.UserProfile?.PublicId)
            return;
        // Asking again brings those of which he has heard, too.
        if (!Host.Get<Told>().Squads.Add(party.party))
            return;
        HasNews = true;
        App.GameEvents?.PartyCreated(first.name ?? "");
    }

    /// <summary>Of which squads the player has heard in this run of the game.</summary>
    private sealed class Told
    {
        public HashSet<UniqueId> Squads { get; } = [];
    }
}
