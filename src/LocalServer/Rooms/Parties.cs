using System.Text.Json;
using System.Text.Json.Nodes;
using System.Threading.Tasks;
using Duskroll.Data;
using Duskroll.Engine.Storage;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Accounts.Legions;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Rooms;

/// <summary>The squads in which members of a clan gather for a battle. The whole clan is told of every change. They outlive the server
/// by as long as their members take to come back. For any thread.</summary>
public sealed class Parties
{
    private const string FileName = "squads.json";

    private const int Places = 4;

    /// <summary>Who loses his line keeps his place for a while.</summary>
    private static readonly TimeSpan _patience = TimeSpan.FromSeconds(30);

    private readonly System.Threading.Lock _lock = new();
    private readonly AccountServer _server;
    private readonly string _file;
    private readonly List<Squad> _squads;
    private bool _isOver;

    public Parties(AccountServer server, string folder)
    {
        (_server, _file) = (server, Path.Combine(folder, FileName));
        _squads = SafeFile.Read(_file, static bytes => JsonSerializer.Deserialize<List<Squad>>(bytes, AccountFile.Form) is { } squads
            && squads.TrueForAll(static squad => squad.Party?.members?.Count == squad.Players.Count) ? squads : null) ?? [];
        foreach (var player in _squads.SelectMany(squad => squad.Players).ToList())
            Lose(player);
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

    /// <summary>He leads it, and is ready whenever the others are.</summary>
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
            if (squad.Players.Count >= Places)
                throw new Refusal("This squad is full");
            Add(squad, player, isLeader: false);
            return Copy(squad.Party);
        }
    }

    public void SetReady(Player player, UniqueId partyId, bool isReady) =>
        Change(player, partyId, member => member.ready = isReady || member.leader);

    public void ShowDeck(Player player, UniqueId partyId) => Change(player, partyId, member => member.battleDeck = DeckOf(player));

    /// <summary>The leader chooses what they will fight. Who was ready for a battle that costs less fuel is asked again.</summary>
    public void Choose(Player player, UniqueId partyId, ModeData mode, UniqueId mapId)
    {
        lock (_lock)
        {
            var squad = RequireLed(player, partyId);
            if (_server.FuelFor(mode.UniqueId) > _server.FuelFor(squad.Party.modeId))
                squad.Party.members!.ForEach(static member => member.ready = member.leader);
            (squad.Party.modeId, squad.Party.mapId) = (mode.UniqueId, Optional(mapId));
            Tell(squad);
        }
    }

    /// <summary>Takes the squad into battle, also those who are not ready: only where all of them may go.</summary>
    public void Fight(Player player, UniqueId partyId, int believedFuel)
    {
        Squad squad;
        lock (_lock)
            squad = RequireLed(player, partyId);
        var mode = RequireMode(player, squad.Party.modeId);
        player.RequireBattle(mode, believedFuel);
        if (squad.Party.members!.Exists(member => _server.Find(member.publicId)?.HasReached(mode.UnlockedLevel) == false))
            throw new Refusal("Somebody of them can't fight this yet");
        var plays = player.RequirePlays(mode, squad.Party.mapId ?? UniqueId.Empty);
        var shared =
            plays.Where(
                play => squad.Party.members!.TrueForAll(
                    member => _server.Find(member.publicId)?.HasReached(play.MapSceneData.UnlockedLevel) != false)).ToList();
        if (shared.Count == 0)
            throw new Refusal("No map is open to all of them");
        _server.Matches.Seek(squad.Players, mode, shared);
    }

    /// <summary>They were called into one battle: a squad of which all were meant has done what it was for. Who went there without the
    /// others leaves it to them.</summary>
    public void Went(IReadOnlyList<UniqueId> players)
    {
        lock (_lock)
        {
            foreach (var player in players)
            {
                if (Find(player) is { } squad && squad.Players.TrueForAll(players.Contains))
                    Close(squad);
                else
                    Leave(player);
            }
        }
    }

    public void Leave(UniqueId player)
    {
        lock (_lock)
        {
            if (_isOver || Find(player) is not { } squad)
                return;
            squad.Remove(player);
            if (squad.Players.Count == 0)
                Close(squad, player);
            else
                Tell(squad, player);
        }
    }

    /// <summary>The next server has the squads from now on. Who was waited for doesn't lose his place there.</summary>
    public void End()
    {
        lock (_lock)
            _isOver = true;
    }

    /// <summary>The player's line broke.</summary>
    public void Lose(UniqueId player)
    {
        lock (_lock)
        {
            if (Find(player) == null)
                return;
        }
        _ = Task.Run(async () =>
        {
            await Task.Delay(_patience, _server.Time);
            if (_server.FindClient(player) == null)
                Leave(player);
        });
    }

    /// <summary>A mode that squads can fight and that is open to him.</summary>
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

    /// <summary>Nobody waits for the legions' common battle besides.</summary>
    private void Add(Squad squad, Player player, bool isLeader)
    {
        squad.Add(player, isLeader);
        _server.Legions.LeaveLobby(player.User.publicId);
        Tell(squad);
    }

    private void Change(Player player, UniqueId partyId, Action<FriendlyBattleParty.Party.Member> change)
    {
        lock (_lock)
        {
            if (Find(player.User.id) is not { } squad || squad.Party.party != partyId)
                throw new Refusal("He isn't in this squad");
            change(squad.MemberOf(player.User.id));
            Tell(squad);
        }
    }

    /// <summary>A squad without members is one that is gone.</summary>
    private void Close(Squad squad, UniqueId left = default)
    {
        _squads.Remove(squad);
        squad.Party.members!.Clear();
        Tell(squad, left);
    }

    /// <summary>Keeps what has changed, and tells of it in this order: what a game hears last is true.</summary>
    private void Tell(Squad squad, UniqueId left = default)
    {
        try
        {
            SafeFile.Write(_file, JsonSerializer.SerializeToUtf8Bytes(_squads, AccountFile.Form), ownerOnly: true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // They fight all the same. Only the server's next start won't know them.
            Log.Warning($"The squads can't be kept: {e.Message}");
        }
        var body = new JsonObject { ["action"] = Json.Write(squad.Party) };
        _server.Legions.Push(squad.Legion, "party.update", body, asker: null);
        // Who has left the legion hears that he isn't in its squad any more.
        if (_server.FindClient(left) is { } gone && _server.Legions.Of(gone.PublicId)?.Id != squad.Legion)
            _server.Push(left, "party.update", body);
    }

    /// <summary>Its members' accounts stand in the same order as what is told of them.</summary>
    private sealed class Squad(FriendlyBattleParty.Party party)
    {
        public FriendlyBattleParty.Party Party { get; init; } = party;

        public UniqueId Legion { get; init; }

        public List<UniqueId> Players { get; init; } = [];

        public FriendlyBattleParty.Party.Member MemberOf(UniqueId player) => Party.members![Players.IndexOf(player)];

        public void Add(Player player, bool isLeader)
        {
            Players.Add(player.User.id);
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

        /// <summary>The next one leads.</summary>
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
