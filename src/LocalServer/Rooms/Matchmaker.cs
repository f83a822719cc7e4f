using System.Text.Json.Nodes;
using System.Threading.Tasks;
using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.LocalServer.Accounts;

namespace Duskroll.LocalServer.Rooms;

/// <summary>Matchmaking: players who look for the same battle within a moment fight it together, on a map that all of them have unlocked.
/// Bots take the free seats.</summary>
public sealed class Matchmaker(AccountServer accounts, IRooms rooms)
{
    internal const int Seats = 8;

    /// <summary>How long the first player waits for others.</summary>
    private static readonly TimeSpan _waitingTime = TimeSpan.FromSeconds(2);

    private readonly System.Threading.Lock _lock = new();

    /// <summary>Rate limit for searches: each may open a room, which costs more than any other request.</summary>
    private readonly RateLimiter<UniqueId> _searches = new(accounts.Time, 10, TimeSpan.FromSeconds(4));
    private readonly List<PendingBattle> _open = [];
    private readonly Dictionary<UniqueId, PendingBattle> _places = [];

    /// <summary>The last call of each player into a battle, until he looks for another one.</summary>
    private readonly Dictionary<UniqueId, BattleCall> _called = [];

    /// <summary>Looks for a battle of one of these plays, and cancels the player's former search.</summary>
    public void Search(Player player, ModeData mode, IReadOnlyList<PlayData> plays) => Search([player.User.id], mode, plays);

    /// <summary>Looks for a battle in which a squad fights in one team. <paramref name="partyId"/> is null for a player who looks
    /// alone.</summary>
    public void Search(IReadOnlyList<UniqueId> squad, ModeData mode, IReadOnlyList<PlayData> plays, UniqueId? partyId = null)
    {
        // Refused at once, so that nobody waits in vain.
        if (!rooms.IsThere)
            throw new Refusal("No battles are fought now");
        if (_searches.Take(squad[0]) > TimeSpan.Zero)
            throw new NotYet("He looks for battles too often");
        foreach (var client in squad.Select(accounts.FindClient).OfType<Client>())
            accounts.Legions.LeaveLobby(client.PublicId);
        lock (_lock)
        {
            foreach (var id in squad)
                Cancel(id);
            var pending = _open.Find(open => open.Mode == mode && open.HasRoomFor(squad.Count) && open.Plays.Intersect(plays).Any());
            var isFirst = pending == null;
            if (pending == null)
                _open.Add(pending = new PendingBattle(mode, plays));
            pending.Plays = [.. pending.Plays.Intersect(plays)];
            pending.Squads.Add(new([.. squad], partyId));
            foreach (var id in squad)
                _places[id] = pending;
            if (isFirst)
                _ = Task.Run(() => Start(pending));
        }
    }

    /// <summary>Cancels the player's search.</summary>
    public void Leave(UniqueId player)
    {
        lock (_lock)
            Cancel(player);
    }

    /// <summary>Cancels the search of a player who was disconnected. In a squad he keeps his place: most games reconnect at once, and are
    /// called again then.</summary>
    internal void Disconnect(UniqueId player)
    {
        lock (_lock)
        {
            if (_places.GetValueOrDefault(player)?.Squads.Exists(squad => squad.PartyId != null && squad.Players.Contains(player)) != true)
                Cancel(player);
        }
    }

    /// <summary>The battle that a player was last called into; null once he looks for another one.</summary>
    internal UniqueId? FindCall(UniqueId player)
    {
        lock (_lock)
            return _called.GetValueOrDefault(player)?.Room.BattleId;
    }

    internal bool IsSearching(UniqueId player)
    {
        lock (_lock)
            return _places.ContainsKey(player);
    }

    /// <summary>A seat for a player who meets the battle's conditions. Otherwise returns null, after telling his game why. A disconnected
    /// player gets one only if he <paramref name="mayBeAway"/>; it is closed until he signs in again.</summary>
    internal async Task<MatchSeat?> TakeSeat(UniqueId id, ModeData mode, UniqueId squad, bool mayBeAway = false)
    {
        var client = accounts.FindClient(id);
        if (client == null && !mayBeAway)
            return null;
        try
        {
            await LeaveFormer(id);
            return await accounts.Use(id, player => player.TakeSeat(mode, squad, client?.AccessToken));
        }
        catch (Exception e)
        {
            if (e is not Refusal)
                RemoteFault.Write($"Taking {accounts.PublicIdOf(id)} into battle failed", e);
            Leave(id);
            client?.Push("battle.start", new() { ["action"] = (e as Refusal ?? new("His account can't be used")).ToJson() });
            return null;
        }
    }

    /// <summary>Sends a player the address of his battle. Gives up the one before it, because both rooms may have been opened at the same
    /// time.</summary>
    internal void Call(UniqueId id, string route, PlayData play, RoomAddress room, UniqueId? partyId = null)
    {
        BattleCall? former;
        lock (_lock)
        {
            former = _called.GetValueOrDefault(id);
            _called[id] = new(route, play, room, partyId);
        }
        if (former != null && former.Room.BattleId != room.BattleId)
            _ = rooms.GiveUp(id, former.Room.BattleId);
        if (accounts.FindClient(id) is not { } client)
            return;
        // The player may have reconnected while the room was being opened.
        rooms.SignIn(id, client.AccessToken);
        client.Push(route, new() { ["action"] = Address(client, play, room, partyId) });
    }

    /// <summary>Repeats the call into a clash or a squad's battle after a new sign-in, because the former connection may have lost it. Who
    /// looks alone searches again.</summary>
    internal void RepeatCall(Client client)
    {
        BattleCall? call;
        lock (_lock)
            call = _called.GetValueOrDefault(client.AccountId);
        if (call is { PartyId: not null } or { Play.Mode.ClanWarSyncBattle: true })
            client.PushLater(
                call.Route, new() { ["action"] = Address(client, call.Play, call.Room, call.PartyId), ["isRepeated"] = true });
    }

    /// <summary>Takes back the call into a battle that the player hasn't entered yet, and tells his game.</summary>
    internal void CallOff(UniqueId id, UniqueId battle)
    {
        lock (_lock)
        {
            // The player may have been called into another battle since.
            if (_called.GetValueOrDefault(id)?.Room.BattleId != battle)
                return;
            _called.Remove(id);
        }
        _ = rooms.GiveUp(id, battle);
        accounts.Push(id, "battle.start", new() { ["action"] = new Refusal("He isn't in this legion").ToJson() });
    }

    /// <summary>Rooms run on the machine that the player is connected to.</summary>
    private static JsonObject Address(Client client, PlayData play, RoomAddress room, UniqueId? partyId) =>
        new()
        {
            ["host"] = client.FindDatagramAddress(), ["port"] = room.Port, ["mapId"] = Json.Write(play.MapSceneId),
            ["modeId"] = Json.Write(play.ModeId), ["partyId"] = Json.Write(partyId),
        };

    /// <summary>Takes a player out of his former battles first, because what he used there can't come into the next one.</summary>
    private async Task LeaveFormer(UniqueId id)
    {
        var former = await accounts.Use(id, static player =>
        {
            // Marks the player as away from the menus, so that his client isn't told to reload the profile while it joins the battle.
            player.Account.HomeSince = null;
            return player.Account.BattleCosts.Keys.ToHashSet();
        });
        lock (_lock)
        {
            if (_called.Remove(id, out var call))
                former.Add(call.Room.BattleId);
        }
        foreach (var battle in former)
            await rooms.GiveUp(id, battle);
        await accounts.Use(id, static player =>
        {
            player.Cups.LoseLeftBattles();
            return true;
        });
    }

    private void Cancel(UniqueId player)
    {
        if (!_places.Remove(player, out var pending))
            return;
        foreach (var squad in pending.Squads)
            squad.Players.Remove(player);
    }

    private async Task Start(PendingBattle pending)
    {
        try
        {
            int count;
            lock (_lock)
                count = pending.Count;
            // The only player on the server doesn't wait for others.
            if (accounts.PlayersHere > count)
                await Task.Delay(_waitingTime, accounts.Time);
            List<Squad> squads;
            lock (_lock)
            {
                _open.Remove(pending);
                squads = [.. pending.Squads.Select(static squad => squad with { Players = [.. squad.Players] })];
            }
            var seats = new List<MatchSeat>();
            foreach (var squad in squads)
            {
                var name = squad.Players.Count > 1 ? UniqueId.Generate() : UniqueId.Empty;
                foreach (var id in squad.Players)
                {
                    if (await TakeSeat(id, pending.Mode, name, mayBeAway: squad.PartyId != null) is { } seat)
                        seats.Add(seat);
                }
            }
            if (seats.Count == 0)
                return;
            var play = ChoosePlay(pending.Plays, seats);
            var room = await rooms.Open(
                play.UniqueId, seats, [.. accounts.People.Near(seats, accounts.Now).Select(person => accounts.FindUser(person.PublicId)!)]);
            Log.Debug($"{seats.Count} players fight battle {room.BattleId}");
            foreach (var squad in squads)
            {
                var called = squad.Players.FindAll(
                    id => seats.Exists(seat => seat.UserId == id) && TryCall(id, pending, play, room, squad.PartyId));
                // Last, because a player who hears first that his squad is gone would look for a battle alone.
                if (called.Count > 0)
                    accounts.Parties.LeaveForBattle(squad.Players, squad.PartyId);
            }
        }
        catch (Exception e)
        {
            // The players' games tell them, after a timeout.
            RemoteFault.Write("Opening a battle failed", e);
        }
        finally
        {
            // Some players may not have been called, for example because they are disconnected.
            lock (_lock)
            {
                foreach (var (id, _) in _places.Where(place => place.Value == pending).ToList())
                    _places.Remove(id);
            }
        }
    }

    /// <summary>The map that the players haven't fought on for longest, so that none is repeated at once and a new one is seen
    /// soon.</summary>
    private PlayData ChoosePlay(IReadOnlyList<PlayData> plays, IEnumerable<MatchSeat> seats)
    {
        var players = seats.Select(seat => accounts.Find(seat.PublicId)).OfType<Player>().ToList();
        return plays.Shuffle().MaxBy(play => players.Min(player => (int?)player.CountBattlesSince(play.MapSceneId)))!;
    }

    /// <summary>Calls a player into the room. Returns false when he has left or looks for another battle by now.</summary>
    private bool TryCall(UniqueId id, PendingBattle pending, PlayData play, RoomAddress room, UniqueId? partyId)
    {
        lock (_lock)
        {
            if (_places.GetValueOrDefault(id) != pending)
            {
                _ = rooms.GiveUp(id, room.BattleId);
                return false;
            }
            _places.Remove(id);
        }
        Call(id, "battle.start", play, room, partyId);
        return true;
    }

    /// <summary><see cref="PartyId"/> is null for a player who wasn't called with his squad.</summary>
    private sealed record BattleCall(string Route, PlayData Play, RoomAddress Room, UniqueId? PartyId);

    /// <summary>Players who fight in one team. <see cref="PartyId"/> is null for one who looks alone.</summary>
    private sealed record Squad(List<UniqueId> Players, UniqueId? PartyId);

    private sealed class PendingBattle(ModeData mode, IReadOnlyList<PlayData> plays)
    {
        public ModeData Mode { get; } = mode;

        /// <summary>Plays that are open to all players.</summary>
        public IReadOnlyList<PlayData> Plays { get; set; } = plays;

        public List<Squad> Squads { get; } = [];

        public int Count => Squads.Sum(static squad => squad.Players.Count);

        /// <summary>Squads stay together, and no team gets more than half of the seats.</summary>
        public bool HasRoomFor(int players)
        {
            if (!Mode.IsTeam)
                return Count + players <= Seats;
            var (one, other) = (0, 0);
            foreach (var size in Squads.Select(static squad => squad.Players.Count).Append(players).OrderDescending())
                (one, other) = one <= other ? (one + size, other) : (one, other + size);
            return Math.Max(one, other) <= Seats / 2;
        }
    }
}
