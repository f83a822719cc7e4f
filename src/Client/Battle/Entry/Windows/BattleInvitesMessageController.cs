using System.Collections;
using System.Text.Json.Nodes;
using Duskroll.Battle.Net;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Ui;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>The open squads of the player's clan, including the player's own, kept up to date by pushes of the server.</summary>
public sealed class BattleInvitesMessageController : Component
{
    private readonly List<FriendlyBattleParty.Party> _battleItems = [];
    private LocalProfile? _profile;
    private int _fetches;

    /// <summary>The player's squad that closed or that he lost his connection in, until the server has said whether it went into
    /// battle.</summary>
    private UniqueId? _lost;

    /// <summary>The last squad whose battle the player has missed, as a message has told him.</summary>
    private UniqueId? _missed;

    /// <summary>True when there is a squad that the player hasn't seen yet.</summary>
    public bool HasNews => _battleItems.Exists(party => Memory.Unseen.Contains(party.party));

    /// <summary>True while the clan's squads are being fetched.</summary>
    public bool IsAsking => _fetches > 0;

    /// <summary>Open squads, the newest first.</summary>
    public IReadOnlyList<FriendlyBattleParty.Party> Parties => _battleItems;

    private SquadMemory Memory => Host.Get<SquadMemory>();

    /// <summary>Clears <see cref="HasNews"/>.</summary>
    public void MarkSeen()
    {
        if (!HasNews)
            return;
        Memory.Unseen.Clear();
        App.UserProfile?.Touch();
    }

    /// <summary>Keeps the player from joining a squad again automatically, because he has chosen to leave it.</summary>
    public void MarkLeft(UniqueId squad) => Memory.Left.Add(squad);

    /// <summary>Fetches the clan's squads; clears the list for players without a clan.</summary>
    public void GetParties()
    {
        if (App.UserProfile?.PlayerClan?.Clan is { } clan)
            StartRoutine(Fetch(clan.publicId));
        else
            ForgetAll();
    }

    /// <summary>Finds a squad with a free place and a member that matches.</summary>
    public FriendlyBattleParty.Party? FindSquadOf(Predicate<FriendlyBattleParty.Party.Member> isWanted) =>
        _battleItems.Find(party => CanJoin(party) && party.members!.Exists(isWanted));

    /// <summary>Joins the squad with the most members that has a free place, if there is one, but none that the player has left.</summary>
    public IEnumerator AutomaticallyJoinExistentParty()
    {
        yield return Wait.While(() => IsAsking);
        var best = _battleItems.Where(party => CanJoin(party) && !Memory.Left.Contains(party.party)).MaxBy(party => party.members!.Count);
        if (best != null)
            yield return Join(best);
    }

    public static bool CanJoin(FriendlyBattleParty.Party party) => party.members is { Count: > 0 and < FriendlyBattleParty.MaxMembers };

    /// <summary>Finishes when the server has answered, whether or not the player is in. After a lost connection, that takes another
    /// sign-in.</summary>
    public IEnumerator Join(FriendlyBattleParty.Party party)
    {
        if (App.UserProfile is not { CurrentParty: null } player)
            yield break;
        var joined = App.JoinFriendlyBattleParty(party.party, player.ClanId);
        yield return joined;
        var isLost = LostAnswerException.Of(joined) != null;
        // Each sign-in creates a new profile.
        if (isLost)
            yield return Wait.Until(() => App.UserProfile != player && App.IsMetagameConnected);
        // The leader may have started the battle meanwhile.
        yield return Fetch(player.ClanId);
        if (isLost)
            yield return Join(party);
    }

    /// <summary>Tells the player, once for each squad, that its battle began without him.</summary>
    public void ShowMissedBattle(UniqueId? squad, string hint)
    {
        if (squad != null && squad == _missed)
            return;
        _missed = squad;
        PopUp.Build().WithOk(Texts.BeganWithoutYou, hint, null).Show();
    }

    /// <summary>Called when the player was called into his squad's battle, but didn't get in. He is told when the server answers, at the
    /// next connection if this one is lost.</summary>
    public void MissBattle(UniqueId squad)
    {
        _lost = squad;
        GetParties();
    }

    /// <summary>Handles the push about one squad; one without members is closed.</summary>
    public void UpdateParty(JsonObject? push)
    {
        if (Json.Read<FriendlyBattleParty.Party>(push?["action"]) is not { } party || App.UserProfile is not { } player)
            return;
        var (place, isOwn) = (_battleItems.FindIndex(known => known.party == party.party), player.CurrentParty?.party == party.party);
        if (IsIn(party, player))
            player.CurrentParty = party;
        else if (isOwn)
            Lose(player);
        if (place >= 0 && party.members is { Count: > 0 })
            _battleItems[place] = party;
        else if (place >= 0)
            _battleItems.RemoveAt(place);
        else if (party.members is { Count: > 0 })
            Show(party);
        player.Touch();
        // A player who was called into the battle is in no squad any more.
        if (isOwn && party.members is not { Count: > 0 })
            GetParties();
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
            yield return App.GetMetagameHandlerClient().AskNewest("party.update", () => App.GetPartiesForClan(clan), ApplyParties);
        }
        finally
        {
            _fetches--;
        }
    }

    private void ApplyParties(Task<FriendlyBattleParty.Parties?> answer)
    {
        _battleItems.Clear();
        if (answer.Outcome?.parties is not { } parties || App.UserProfile is not { } player)
            return;
        if (player.HasParty && !parties.Exists(party => IsIn(party, player)))
            Lose(player);
        foreach (var party in parties)
        {
            if (IsIn(party, player))
                player.CurrentParty = party;
            Show(party);
        }
        if (_lost != null && _lost == answer.Outcome.fought && player.CurrentParty == null)
            ShowMissedBattle(_lost, Texts.BeganWithoutYouMore);
        _lost = null;
        player.Touch();
    }

    private void Lose(LocalProfile player) => (_lost, player.CurrentParty) = (player.CurrentParty?.party, null);

    /// <summary>Clears all squads, including the player's own, which needs a clan.</summary>
    private void ForgetAll()
    {
        _battleItems.Clear();
        if (App.UserProfile is { HasParty: true } player)
            player.CurrentParty = null;
    }

    private static bool IsIn(FriendlyBattleParty.Party party, LocalProfile player) =>
        party.members?.Exists(member => member.publicId == player.PublicId) == true;

    private void Show(FriendlyBattleParty.Party party)
    {
        _battleItems.Insert(0, party);
        // Squads that the player was in or was notified of are fetched again, too.
        if (!Memory.Known.Add(party.party) || party.members is not [var first, ..] || IsIn(party, App.UserProfile!))
            return;
        Memory.Unseen.Add(party.party);
        App.GameEvents?.PartyCreated(first.name ?? "");
    }

    /// <summary>Ids of squads since the game was started. Kept during battles, after which the menus are created anew.</summary>
    private sealed class SquadMemory : IPlayerState
    {
        /// <summary>Squads that the player was in or was notified of.</summary>
        public HashSet<UniqueId> Known { get; } = [];

        /// <summary>Those that he hasn't looked at.</summary>
        public HashSet<UniqueId> Unseen { get; } = [];

        /// <summary>Those that he has chosen to leave.</summary>
        public HashSet<UniqueId> Left { get; } = [];
    }
}
