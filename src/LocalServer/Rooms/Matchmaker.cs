using System.Text.Json.Nodes;
using System.Threading.Tasks;
using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.LocalServer.Accounts;

namespace Duskroll.LocalServer.Rooms;

/// <summary>Finds company for who looks for a battle: those who look for the same one within a moment fight it together, on a map
/// that all of them have unlocked. Bots take the free seats.</summary>
public sealed class Matchmaker(AccountServer accounts, IRooms rooms)
{
    private const int Seats = 8;

    /// <summary>How long the first one waits for others.</summary>
    private static readonly TimeSpan _gathering = TimeSpan.FromSeconds(2);

    private readonly System.Threading.Lock _lock = new();

    /// <summary>Each search may open a room, which costs more than all else that can be asked for.</summary>
    private readonly PlayerRateLimiter _searches = new(accounts.Time, 10, TimeSpan.FromSeconds(4));
    private readonly List<Gathering> _open = [];
    private readonly Dictionary<UniqueId, Gathering> _places = [];

    /// <summary>The battles to which they were called last. Who looks for another one hasn't gone there, or has left.</summary>
    private readonly Dictionary<UniqueId, UniqueId> _called = [];

    /// <summary>Looks for a battle of one of these plays. A search that the player began before ends.</summary>
    public void Seek(Player player, ModeData mode, IReadOnlyList<PlayData> plays) => Seek([player.User.id], mode, plays);

    /// <summary>Looks for a battle in which all of these fight in one team.</summary>
    public void Seek(IReadOnlyList<UniqueId> squad, ModeData mode, IReadOnlyList<PlayData> plays)
    {
        // Nobody waits for what can't come.
        if (!rooms.IsThere)
            throw new Refusal("No battles are fought now");
        if (_searches.Take(squad[0]) > TimeSpan.Zero)
            throw new NotYet("He looks for battles too often");
        foreach (var client in squad.Select(accounts.FindClient).OfType<Client>())
            accounts.Legions.LeaveLobby(client.PublicId);
        lock (_lock)
        {
            foreach (var id in squad)
                Forget(id);
            var gathering = _open.Find(open => open.Mode == mode && open.HasRoomFor(squad.Count) && open.Plays.Intersect(plays).Any());
            var isFirst = gathering == null;
            if (gathering == null)
                _open.Add(gathering = new Gathering(mode, plays));
            gathering.Plays = [.. gathering.Plays.Intersect(plays)];
            gathering.Squads.Add([.. squad]);
            foreach (var id in squad)
                _places[id] = gathering;
            if (isFirst)
                _ = Task.Run(() => Start(gathering));
        }
    }

    /// <summary>The player looks for nothing any more.</summary>
    public void Leave(UniqueId player)
    {
        lock (_lock)
            Forget(player);
    }

    /// <summary>The battle to which he was called last, unless he has looked for another one since.</summary>
    internal UniqueId? FindCall(UniqueId player)
    {
        lock (_lock)
            return _called.TryGetValue(player, out var battle) ? battle : null;
    }

    /// <summary>A seat for somebody who is here and has what the battle asks for. Else he is told at once why he stays behind.</summary>
    internal async Task<MatchSeat?> TakeSeat(UniqueId id, ModeData mode, UniqueId squad)
    {
        // Who has gone meanwhile isn't waited for.
        if (accounts.FindClient(id) is not { } client)
            return null;
        try
        {
            await LeaveFormer(id);
            return await accounts.Use(id, player => player.TakeSeat(mode, squad, client.AccessToken));
        }
        catch (Exception e)
        {
            if (e is not Refusal)
                Log.Error("A player can't be taken into battle", e);
            Leave(id);
            client.Push("battle.start", new() { ["action"] = (e as Refusal ?? new("His account can't be used")).ToJson() });
            return null;
        }
    }

    /// <summary>Tells a player where his battle is. The one before it is given up: both rooms may have been opened at the same
    /// time.</summary>
    internal void Call(UniqueId id, string route, PlayData play, RoomAddress room)
    {
        bool wasCalled;
        UniqueId former;
        lock (_lock)
        {
            wasCalled = _called.TryGetValue(id, out former);
            _called[id] = room.BattleId;
        }
        if (wasCalled && former != room.BattleId)
            _ = rooms.GiveUp(id, former);
        if (accounts.FindClient(id) is { } client)
            client.Push(route, new() { ["action"] = Address(client, play, room) });
    }

    /// <summary>The rooms are on the machine that the player has found already.</summary>
    private static JsonObject Address(Client client, PlayData play, RoomAddress room) =>
        new()
        {
            ["host"] = client.LocalAddress, ["port"] = room.Port, ["mapId"] = Json.Write(play.MapSceneId),
            ["modeId"] = Json.Write(play.ModeId),
        };

    /// <summary>Nobody is in two battles: what he used in one can't come into the next.</summary>
    private async Task LeaveFormer(UniqueId id)
    {
        var former = await accounts.Use(id, static player =>
        {
            // Nothing may have his game fetch him anew on the way.
            player.Account.HomeSince = null;
            return player.Account.BattleCosts.Keys.ToHashSet();
        });
        lock (_lock)
        {
            if (_called.Remove(id, out var called))
                former.Add(called);
        }
        foreach (var battle in former)
            await rooms.GiveUp(id, battle);
        await accounts.Use(id, static player =>
        {
            player.Cups.LoseLeftBattles();
            return true;
        });
    }

    private void Forget(UniqueId player)
    {
        if (!_places.Remove(player, out var gathering))
            return;
        foreach (var squad in gathering.Squads)
            squad.Remove(player);
    }

    private async Task Start(Gathering gathering)
    {
        try
        {
            int count;
            lock (_lock)
                count = gathering.Count;
            // Who is alone on the server waits for nobody.
            if (accounts.PlayersHere > count)
                await Task.Delay(_gathering, accounts.Time);
            List<List<UniqueId>> squads;
            lock (_lock)
            {
                _open.Remove(gathering);
                squads = [.. gathering.Squads.Select(squad => squad.ToList())];
            }
            var seats = new List<MatchSeat>();
            foreach (var squad in squads)
            {
                var name = squad.Count > 1 ? UniqueId.Generate() : UniqueId.Empty;
                foreach (var id in squad)
                {
                    if (await TakeSeat(id, gathering.Mode, name) is { } seat)
                        seats.Add(seat);
                }
            }
            if (seats.Count == 0)
                return;
            var play = ChoosePlay(gathering.Plays, seats);
            var room = await rooms.Open(
                play.UniqueId, seats, [.. accounts.People.Near(seats, accounts.Now).Select(person => accounts.FindUser(person.PublicId)!)]);
            Log.Debug($"{seats.Count} players fight battle {room.BattleId}");
            foreach (var seat in seats)
                Send(seat.UserId, gathering, play, room);
            // Only now: whoever hears first that his squad is gone would look for a battle alone.
            foreach (var squad in squads.Where(squad => squad.Exists(id => seats.Exists(seat => seat.UserId == id))))
                accounts.Parties.Went(squad);
        }
        catch (Exception e) when (!rooms.IsThere)
        {
            Log.Info($"A battle isn't opened any more: {e.Message}");
        }
        catch (Exception e)
        {
            // The players are told by their games, which wait only for so long.
            Log.Error("A battle can't be opened", e);
        }
    }

    /// <summary>The map that they have rested from longest: nobody wants the same one twice in a row, and a newly opened one is seen at
    /// once.</summary>
    private PlayData ChoosePlay(IReadOnlyList<PlayData> plays, IEnumerable<MatchSeat> seats)
    {
        var players = seats.Select(seat => accounts.Find(seat.PublicId)).OfType<Player>().ToList();
        return plays.Shuffle().MaxBy(play => players.Min(player => (int?)player.CountBattlesSince(play.MapSceneId)))!;
    }

    /// <summary>Who asked anew since, or has left, isn't called to the former battle.</summary>
    private void Send(UniqueId id, Gathering gathering, PlayData play, RoomAddress room)
    {
        lock (_lock)
        {
            if (_places.GetValueOrDefault(id) != gathering)
            {
                _ = rooms.GiveUp(id, room.BattleId);
                return;
            }
            _places.Remove(id);
        }
        Call(id, "battle.start", play, room);
    }

    private sealed class Gathering(ModeData mode, IReadOnlyList<PlayData> plays)
    {
        public ModeData Mode { get; } = mode;

        /// <summary>What all of them can play.</summary>
        public IReadOnlyList<PlayData> Plays { get; set; } = plays;

        public List<List<UniqueId>> Squads { get; } = [];

        public int Count => Squads.Sum(squad => squad.Count);

        /// <summary>Squads aren't torn apart, and no side has more than half the seats.</summary>
        public bool HasRoomFor(int players)
        {
            if (!Mode.IsTeam)
                return Count + players <= Seats;
            var (one, other) = (0, 0);
            foreach (var size in Squads.Select(squad => squad.Count).Append(players).OrderDescending())
                (one, other) = one <= other ? (one + size, other) : (one, other + size);
            return Math.Max(one, other) <= Seats / 2;
        }
    }
}
