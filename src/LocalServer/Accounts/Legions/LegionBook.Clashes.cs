using System.Text.Json.Nodes;
using System.Threading.Tasks;
using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts.Legions;

// Clashes, the joint battles of a war. Fighters gather in a lobby, and go into one room once there are enough of both legions.
public sealed partial class LegionBook
{
    /// <summary>Time between two simulated players who enter the lobby.</summary>
    private static readonly TimeSpan _arrival = TimeSpan.FromSeconds(1.5);

    /// <summary>How long places are kept for signed-in players of the war, who are notified at the beginning.</summary>
    private static readonly TimeSpan _call = TimeSpan.FromSeconds(15);

    /// <summary>Lobbies by war. Only players open them, and they close when the last player has left.</summary>
    private readonly Dictionary<UniqueId, Lobby> _lobbies = [];

    /// <summary>Shows the fighters of both legions whether the player's legion wants a clash now.</summary>
    public void SetReady(Player player, bool isReady)
    {
        player.CallLegion();
        var (war, legion) = RequireClash(player);
        lock (_lobbies)
        {
            var lobby = LobbyOf(war);
            if (isReady)
                lobby.Ready.Add(legion);
            else
                lobby.Ready.Remove(legion);
        }
        PushLobby(war);
    }

    /// <summary>Enters the war's lobby. The player leaves his squad, and stops looking for other battles.</summary>
    public void EnterLobby(Player player)
    {
        player.CallLegion();
        var (war, legion) = RequireClash(player);
        var isNew = false;
        lock (_lobbies)
        {
            var lobby = LobbyOf(war);
            // A player who has looked at another window meanwhile still has his place.
            if (!lobby.Players.Exists(other => other.Id == player.User.publicId))
            {
                if (lobby.IsClosed || lobby.Players.Count(other => other.Legion == legion) >= ClanWarData.MaxPlayersPerTeam)
                    throw Refuse(HandlerErrorCode.ClashNotNow, "There is no place left in the lobby");
                lobby.Players.Add((player.User.publicId, legion));
            }
            (isNew, lobby.IsGathering) = (!lobby.IsGathering, true);
        }
        PushLobby(war);
        _server.Parties.Leave(player.User.id);
        _server.Matches.Leave(player.User.id);
        if (isNew)
            _ = Task.Run(() => Gather(war));
    }

    /// <summary>Removes a player from the lobby: he left, was sent away, lost his connection or fights elsewhere. While the room is being
    /// opened, his seat is given up. When his clash has begun, only his game still shows the lobby, and is updated.</summary>
    public void LeaveLobby(UniqueId publicId)
    {
        UniqueId left = default;
        lock (_lobbies)
        {
            foreach (var (id, lobby) in _lobbies.ToList())
            {
                if (lobby.Players.RemoveAll(other => other.Id == publicId) == 0)
                    continue;
                left = id;
                if (lobby.Players.TrueForAll(other => IsPerson(other.Id)))
                    lobby.Players.Clear();
            }
        }
        if (_wars.Find(war => war.Id == left) is { } war)
            PushLobby(war);
        else if (FoughtBy(publicId) is { } begun)
            PushLobby(begun, isFor: id => id == publicId);
    }

    /// <summary>Records the result of a clash. A draw doesn't count, so another one can be fought instead.</summary>
    public void EndClash(MatchReport report)
    {
        if (!_wars.Exists(war => war.Battle == report.BattleId))
            return;
        LegionWar? ended = null;
        Change(null, draft =>
        {
            if (draft.Wars.Find(war => war.Battle == report.BattleId) is not { } war)
                return;
            war.Battle = null;
            ended = war.IsOver ? null : war;
            if (war.IsOver || report.TeamA == report.TeamB || report.Players.FirstOrDefault(
                player => war.One.Fighters.Concat(war.Other.Fighters).Contains(player.Info.UserPublicId)) is not { } known)
                return;
            var hasWon = known.Info.Team == (report.TeamA > report.TeamB ? GameTeam.A : GameTeam.B);
            war.Clashes += hasWon == war.One.Fighters.Contains(known.Info.UserPublicId) ? 'W' : 'L';
        });
        if (ended != null)
            PushLobby(ended);
    }

    /// <summary>A clash that no player joined ends without a result. Notifies the war's fighters that the next one can begin.</summary>
    public void AnnounceClashEnd(UniqueId? battle)
    {
        foreach (var war in _wars.Where(war => war.Battle != null && war.Battle == (battle ?? war.Battle) && !IsRunning(war)))
            PushLobby(war);
    }

    private bool IsRunning(LegionWar war) => war.Battle is { } battle && _server.IsRunning(battle);

    private UserProfile.ClanWarSyncBattleState DescribeClash(LegionWar war, UniqueId legion)
    {
        lock (_lobbies)
        {
            var lobby = _lobbies.GetValueOrDefault(war.Id);
            return new()
            {
                joinStates =
                [
                    .. new[] { war.One.Legion, war.Other.Legion }.Select(
                        id => new UserProfile.SyncBattleJoinState { clanId = id, ready = lobby?.Ready.Contains(id) == true }),
                ],
                lobby = new()
                {
                    players =
                    [
                        .. (lobby?.Players ?? []).Select(
                            static player => new UserProfile.SyncBattleLobbyMember { publicId = player.Id, clanId = player.Legion }),
                    ],
                },
                results = war.ClashesOf(legion),
                isFought = lobby?.IsClosed == true || IsRunning(war),
            };
        }
    }

    private (LegionWar War, UniqueId Legion) RequireClash(Player player)
    {
        CatchUp();
        var id = player.User.publicId;
        if (FoughtBy(id) is not { } war || war.Clashes.Length >= player.Data.ClanWars.SyncBattleMaxBattles
            || war.End - Now < ClanWarData.TimeForBattle)
            throw Refuse(HandlerErrorCode.WarNotNow, "There is no common battle for him now");
        return IsRunning(war)
            ? throw Refuse(HandlerErrorCode.ClashNotNow, "The common battle goes on without him")
            : (war, Of(id)!.Id);
    }

    private Lobby LobbyOf(LegionWar war) => _lobbies.TryGetValue(war.Id, out var lobby) ? lobby : _lobbies[war.Id] = new();

    /// <summary>Sent under the lock, so that updates arrive in the order of the changes.</summary>
    private void PushLobby(LegionWar war, Func<UniqueId, bool>? isFor = null)
    {
        lock (_lobbies)
        {
            foreach (var side in new[] { war.One, war.Other })
                Push(
                    side.Fighters.Where(isFor ?? (static _ => true)), "syncbattle.update",
                    new() { ["action"] = Json.Write(DescribeClash(war, side.Legion)) }, asker: null);
        }
    }

    /// <summary>Adds simulated players of both legions one by one, until there are enough.</summary>
    private async Task Gather(LegionWar war)
    {
        try
        {
            if (war.One.Fighters.Concat(war.Other.Fighters).Count(IsHere) > 1)
                await Task.Delay(_call, _server.Time);
            while (true)
            {
                await Task.Delay(_arrival, _server.Time);
                List<(UniqueId Id, UniqueId Legion)> players;
                lock (_lobbies)
                {
                    var lobby = LobbyOf(war);
                    if (_isOver || lobby.Players.Count == 0)
                    {
                        lobby.IsGathering = false;
                        return;
                    }
                    if (FindNext(war, lobby) is { } next)
                        lobby.Players.Add(next);
                    else
                        lobby.IsClosed = true;
                    players = lobby.IsClosed ? [.. lobby.Players] : [];
                }
                PushLobby(war);
                if (players.Count == 0)
                    continue;
                await EndLobby(war, Fight(war, players));
                return;
            }
        }
        catch (Exception e)
        {
            RemoteFault.Write($"Opening a clash of war {war.Id} failed", e);
        }
        finally
        {
            lock (_lobbies)
            {
                if (_lobbies.GetValueOrDefault(war.Id) is { IsGathering: false } or { IsClosed: true })
                    _lobbies.Remove(war.Id);
            }
        }
    }

    /// <summary>Closes the lobby, and updates those who don't go into battle, even when opening it failed.</summary>
    private async Task EndLobby(LegionWar war, Task<IReadOnlyCollection<UniqueId>> fight)
    {
        IReadOnlyCollection<UniqueId> gone = [];
        try
        {
            gone = await fight;
        }
        finally
        {
            lock (_lobbies)
                _lobbies.Remove(war.Id);
            if (_wars.Find(running => running.Id == war.Id && !running.IsOver) is { } now)
                PushLobby(now, isFor: id => !gone.Contains(id));
        }
    }

    /// <summary>True when the player has the game open.</summary>
    internal bool IsHere(UniqueId publicId) => !IsPerson(publicId) && _file.IdOf(publicId) is { } id && _server.FindClient(id) != null;

    /// <summary>The next simulated player, for the smaller side; preferably one who is online.</summary>
    private (UniqueId Id, UniqueId Legion)? FindNext(LegionWar war, Lobby lobby)
    {
        var needed = Math.Min(_server.Data.ClanWars.SyncBattleMinPlayersPerTeam, ClanWarData.MaxPlayersPerTeam);
        foreach (var side in new[] { war.One, war.Other }.OrderBy(side => lobby.Players.Count(player => player.Legion == side.Legion)))
        {
            if (lobby.Players.Count(player => player.Legion == side.Legion) >= needed)
                continue;
            var people = side.Fighters.Where(id => !lobby.Players.Exists(player => player.Id == id)).Select(_server.People.Find)
                .OfType<People.Person>();
            if (people.Where(person => Of(person.PublicId)?.Id == side.Legion).Shuffle().MaxBy(person => person.IsHere(Now)) is { } found)
                return (found.PublicId, side.Legion);
        }
        return null;
    }

    /// <summary>Opens the battle, and returns the players who were called into it.</summary>
    private async Task<IReadOnlyCollection<UniqueId>> Fight(LegionWar war, List<(UniqueId Id, UniqueId Legion)> players)
    {
        var (seats, people) = (new List<MatchSeat>(), new List<UserProfile>());
        var plays = _server.Data.Plays.Where(static play => play.Mode.ClanWarSyncBattle).ToList();
        var play = plays[Random.Shared.Next(plays.Count)];
        foreach (var (publicId, legion) in players)
        {
            if (_server.People.Find(publicId) != null)
                people.Add(_server.FindUser(publicId)!);
            else if (IsInLobby(war, publicId) && _file.IdOf(publicId) is { } id
                && await _server.Matches.TakeSeat(id, play.Mode, legion) is { } seat)
                seats.Add(seat);
        }
        if (seats.Count == 0)
            return [];
        // Replacements for players who leave early.
        foreach (var side in new[] { war.One, war.Other })
            people.AddRange(
                side.Fighters.Where(id => IsPerson(id) && Of(id)?.Id == side.Legion && !players.Exists(player => player.Id == id))
                    .Take(ClanWarData.MaxPlayersPerTeam).Select(id => _server.FindUser(id)!));
        var room = await _server.OpenRoom(play.UniqueId, seats, people);
        Change(null, draft => draft.Wars.Find(running => running.Id == war.Id)?.Battle = room.BattleId);
        var called = seats.FindAll(seat => IsInLobby(war, seat.PublicId) && IsHere(seat.PublicId));
        foreach (var seat in seats)
        {
            if (called.Contains(seat))
                _server.Matches.Call(seat.UserId, "syncBattle.start", play, room);
            else
                _ = _server.GiveUp(seat.UserId, room.BattleId);
        }
        return [.. called.Select(static seat => seat.PublicId)];
    }

    private bool IsInLobby(LegionWar war, UniqueId publicId)
    {
        lock (_lobbies)
            return _lobbies.GetValueOrDefault(war.Id)?.Players.Exists(player => player.Id == publicId) == true;
    }

    private sealed class Lobby
    {
        public List<(UniqueId Id, UniqueId Legion)> Players { get; } = [];

        /// <summary>Legions that have called for a clash.</summary>
        public HashSet<UniqueId> Ready { get; } = [];

        /// <summary>True while simulated players are being added.</summary>
        public bool IsGathering { get; set; }

        /// <summary>True once its players are on their way into a room.</summary>
        public bool IsClosed { get; set; }
    }
}
