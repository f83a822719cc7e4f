using System.Text.Json;
using System.Text.Json.Nodes;
using Duskroll.Data;
using Duskroll.Engine.Storage;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Accounts.Legions;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Rooms;

/// <summary>Squads, in which members of a legion gather for a battle. The whole legion is notified of every change. After a restart of the
/// server they last as long as their members take to reconnect. Thread-safe.</summary>
public sealed class Parties
{
    private const string FileName = "squads.json";

    private readonly System.Threading.Lock _lock = new();
    private readonly AccountServer _server;
    private readonly string _file;
    private readonly List<Squad> _squads;

    /// <summary>The squad with which each player last went into battle, or that went without him.</summary>
    private readonly Dictionary<UniqueId, UniqueId> _fought = [];
    private bool _isOver;

    internal Parties(AccountServer server, string folder, Absences absences)
    {
        (_server, _file) = (server, Path.Combine(folder, FileName));
        _squads = SafeFile.Read(_file, static bytes => JsonSerializer.Deserialize<List<Squad>>(bytes, AccountFile.Form) is { } squads
            && squads.TrueForAll(static squad => squad.Party?.members?.Count == squad.Players.Count) ? squads : null) ?? [];
        foreach (var player in _squads.SelectMany(squad => squad.Players))
            _ = absences.Begin(player);
    }

    public FriendlyBattleParty.Parties Of(Legion legion)
    {
        lock (_lock)
            return new()
            {
                parties = [.. _squads.Where(squad => squad.Legion == legion.Id)
                    .Select(static squad => Copy(squad.Party))],
            };
    }

    /// <summary>The last squad of the player that went into battle, with or without him.</summary>
    public UniqueId? FindFought(UniqueId player)
    {
        lock (_lock)
            return _fought.TryGetValue(player, out var party) ? party : null;
    }

    /// <summary>Creates a squad with the player as its leader, who is always ready.</summary>
    public void Create(Player player, Legion legion, ModeData mode, UniqueId mapId)
    {
        lock (_lock)
        {
            if (Find(player.User.id) != null)
                throw new Refusal("He is in a squad already");
            var party = new FriendlyBattleParty.Party
            {
                party = UniqueId.Generate(), modeId = mode.UniqueId, mapId = Optional(mapId), members = [],
            };
            var squad = new Squad(party) { Legion = legion.Id };
            _squads.Add(squad);
            Add(squad, player, isLeader: true);
        }
    }

    public FriendlyBattleParty.Party Join(Player player, Legion legion, UniqueId partyId)
    {
        lock (_lock)
        {
            if (Find(player.User.id) != null)
                throw new Refusal("He is in a squad already");
            var squad = _squads.Find(squad => squad.Party.party == partyId && squad.Legion == legion.Id)
                ?? throw new Refusal("This squad has gone");
            if (squad.Players.Count >= FriendlyBattleParty.MaxMembers)
                throw new Refusal("This squad is full");
            Add(squad, player, isLeader: false);
            return Copy(squad.Party);
        }
    }

    public void SetReady(Player player, UniqueId partyId, bool isReady) =>
        Change(player, partyId, member => member.ready = isReady || member.leader);

    public void ShowDeck(Player player, UniqueId partyId) => Change(player, partyId, member => member.battleDeck = DeckOf(player));

    /// <summary>Tells the squad which modes are unlocked for a member. Called when he gets VIP time or a level.</summary>
    internal void ShowUnlocked(Player player)
    {
        lock (_lock)
        {
            if (_isOver || Find(player.User.id) is not { } squad)
                return;
            var member = squad.MemberOf(player.User.id);
            if ((member.isAllMapsUnlocked, member.levelId) == (player.HasVip, player.User.levelId))
                return;
            (member.isAllMapsUnlocked, member.levelId) = (player.HasVip, player.User.levelId);
            SaveAndPush(squad);
        }
    }

    /// <summary>Sets the battle, which only the leader can do. When it costs more fuel than before, the members have to confirm
    /// again.</summary>
    public void Choose(Player player, UniqueId partyId, ModeData mode, UniqueId mapId)
    {
        lock (_lock)
        {
            var squad = RequireLed(player, partyId);
            if (_server.FuelFor(mode.UniqueId) > _server.FuelFor(squad.Party.modeId))
                squad.Party.members!.ForEach(static member => member.ready = member.leader);
            (squad.Party.modeId, squad.Party.mapId) = (mode.UniqueId, Optional(mapId));
            SaveAndPush(squad);
        }
    }

    /// <summary>Looks for a battle with the whole squad, also with members who aren't ready. Refused when one of them can't play
    /// it.</summary>
    public void Fight(Player player, UniqueId partyId, int believedFuel)
    {
        FriendlyBattleParty.Party party;
        lock (_lock)
            party = Copy(RequireLed(player, partyId).Party);
        var mode = RequireMode(player, party.modeId);
        player.RequireBattle(mode, believedFuel);
        var members = party.members!.Select(member => _server.Find(member.publicId)).OfType<Player>().ToList();
        var shared = player.RequirePlays(mode, party.mapId ?? UniqueId.Empty)
            .Where(play => members.TrueForAll(member => member.HasReached(play.UnlockedLevel))).ToList();
        if (shared.Count == 0)
        {
            // A member's VIP time has ended in the squad. The leader's game names him after this update.
            members.ForEach(ShowUnlocked);
            throw new Refusal("Somebody of them can't fight this yet");
        }
        // Under the lock, so that a member who leaves now leaves the search, too.
        lock (_lock)
            _server.Matches.Search(RequireLed(player, partyId).Players, mode, shared, partyId);
    }

    /// <summary>Called when these players were called into battle. Closes the squad that looked for it, and one whose leader has gone
    /// alone: nobody who stays behind has chosen to lead it. Other players leave their squad.</summary>
    public void LeaveForBattle(IReadOnlyList<UniqueId> players, UniqueId? partyId)
    {
        lock (_lock)
        {
            foreach (var player in players)
            {
                if (_isOver || Find(player) is not { } squad)
                    continue;
                if (squad.Party.party != partyId && !squad.MemberOf(player).leader)
                {
                    Leave(player);
                    continue;
                }
                foreach (var member in squad.Players.Concat(squad.Missing))
                    _fought[member] = squad.Party.party;
                Close(squad);
            }
        }
    }

    /// <summary>Returns false when the player is in no squad. A search for a battle has to be cancelled afterwards, because the squad could
    /// still begin one before. <paramref name="isMissing"/> is true for a disconnected player, who will want to know what has become of
    /// it.</summary>
    public bool Leave(UniqueId player, bool isMissing = false)
    {
        lock (_lock)
        {
            if (_isOver || Find(player) is not { } squad)
                return false;
            squad.Remove(player);
            if (isMissing)
                squad.Missing.Add(player);
            if (squad.Players.Count == 0)
                Close(squad, player);
            else
                SaveAndPush(squad, player);
            return true;
        }
    }

    /// <summary>Stops all changes, because the next server takes the squads over. Players who are disconnected now keep their places
    /// there.</summary>
    public void Stop()
    {
        lock (_lock)
            _isOver = true;
    }

    /// <summary>Called when a player was disconnected. Leaders are always ready.</summary>
    internal void Unready(UniqueId player)
    {
        lock (_lock)
        {
            if (_isOver || Find(player) is not { } squad || squad.MemberOf(player) is not { ready: true, leader: false } member)
                return;
            member.ready = false;
            SaveAndPush(squad);
        }
    }

    /// <summary>The mode, if squads can fight it and it is open to the player.</summary>
    public static ModeData RequireMode(Player player, UniqueId modeId)
    {
        var mode = player.User.playModes?.Exists(offered => offered.modeId == modeId) == true ? player.Data.Modes.Get(modeId) : null;
        return mode is { IsTeam: true } && player.HasReached(mode.UnlockedLevel) ? mode : throw new Refusal("Squads can't fight this");
    }

    private static UniqueId? Optional(UniqueId id) => id == UniqueId.Empty ? null : id;

    private static List<UniqueId?> DeckOf(Player player) => [.. player.User.battleDeck ?? []];

    private static FriendlyBattleParty.Party Copy(FriendlyBattleParty.Party party) =>
        Json.Read<FriendlyBattleParty.Party>(Json.Write(party))!;

    private Squad? Find(UniqueId player) => _squads.Find(squad => squad.Players.Contains(player));

    private Squad RequireLed(Player player, UniqueId partyId) =>
        Find(player.User.id) is { } squad && squad.Party.party == partyId && squad.MemberOf(player.User.id).leader
            ? squad
            : throw new Refusal("He doesn't lead this squad");

    /// <summary>Adds a player, who leaves the lobby of his legion's clash.</summary>
    private void Add(Squad squad, Player player, bool isLeader)
    {
        squad.Add(player, isLeader);
        _server.Legions.LeaveLobby(player.User.publicId);
        SaveAndPush(squad);
    }

    private void Change(Player player, UniqueId partyId, Action<FriendlyBattleParty.Party.Member> change)
    {
        lock (_lock)
        {
            if (Find(player.User.id) is not { } squad || squad.Party.party != partyId)
                throw new Refusal("He isn't in this squad");
            change(squad.MemberOf(player.User.id));
            SaveAndPush(squad);
        }
    }

    /// <summary>Removes a squad. An update without members tells the games that it is gone.</summary>
    private void Close(Squad squad, UniqueId left = default)
    {
        _squads.Remove(squad);
        squad.Party.members!.Clear();
        SaveAndPush(squad, left);
    }

    /// <summary>Saves the squads, and sends the update under the lock, so that games get changes in order.</summary>
    private void SaveAndPush(Squad squad, UniqueId left = default)
    {
        try
        {
            SafeFile.Write(_file, JsonSerializer.SerializeToUtf8Bytes(_squads, AccountFile.Form), ownerOnly: true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // Battles aren't affected. Only the server's next start won't know the squads.
            Log.Warning($"Saving the squads failed: {e.Message}");
        }
        var body = new JsonObject { ["action"] = Json.Write(squad.Party) };
        _server.Legions.Push(squad.Legion, "party.update", body, asker: null);
        // A player who has left the legion no longer gets its messages.
        if (_server.FindClient(left) is { } gone && _server.Legions.Of(gone.PublicId)?.Id != squad.Legion)
            _server.Push(left, "party.update", body);
    }

    /// <summary><see cref="Players"/>, by private id, are in the same order as the party's members.</summary>
    private sealed class Squad(FriendlyBattleParty.Party party)
    {
        public FriendlyBattleParty.Party Party { get; init; } = party;

        public UniqueId Legion { get; init; }

        public List<UniqueId> Players { get; init; } = [];

        /// <summary>Players who have lost their place because they were disconnected for too long.</summary>
        public List<UniqueId> Missing { get; init; } = [];

        public FriendlyBattleParty.Party.Member MemberOf(UniqueId player) => Party.members![Players.IndexOf(player)];

        public void Add(Player player, bool isLeader)
        {
            Players.Add(player.User.id);
            Missing.Remove(player.User.id);
            Party.members!.Add(new()
            {
                publicId = player.User.publicId,
                name = player.User.name,
                countryFlagId = player.User.countryFlagId,
                rankId = player.User.rankId,
                levelId = player.User.levelId,
                ready = isLeader,
                leader = isLeader,
                isAllMapsUnlocked = player.HasVip,
                battleDeck = DeckOf(player),
            });
        }

        /// <summary>Removes a player. The first of the others leads.</summary>
        public void Remove(UniqueId player)
        {
            var place = Players.IndexOf(player);
            Players.RemoveAt(place);
            Party.members!.RemoveAt(place);
            if (Party.members.Count > 0)
                Party.members[0].leader = Party.members[0].ready = true;
        }
    }
}
