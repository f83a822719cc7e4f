using System.Collections.Concurrent;
using System.Threading;
using System.Threading.Tasks;
using Duskroll.Battle.Net;
using Duskroll.Engine.Multiplayer;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Rooms;

/// <summary>Runs all rooms in this process side by side, each from its opening until everybody has left.</summary>
public sealed class RoomServer(IRoomAccounts accounts, TimeProvider time, bool isOpen = false) : IRooms
{
    private const string Address = "127.0.0.1";

    /// <summary>Time after which a game gives up connecting. Rooms that close earlier were cancelled.</summary>
    private static readonly TimeSpan _connectionTime = TimeSpan.FromSeconds(5);

    private readonly PortRange? _openPorts = isOpen ? new(RemoteServers.FirstRoomPort, RemoteServers.LastRoomPort) : null;
    private readonly ConcurrentDictionary<Room, Task> _running = new();
    private readonly Lazy<RoomContent> _content = new();
    private volatile bool _isOver;

    /// <summary>True from the warning that no player has reached his room until one does.</summary>
    private volatile bool _isUnreachable;

    /// <summary>Waits between two frames. Tests replace it, because they own the clock.</summary>
    public Func<TimeSpan, Task> Wait { get; set; } = Task.Delay;

    /// <summary>Number of running battles.</summary>
    public int Count => _running.Count;

    public bool IsThere => !_isOver;

    internal ICollection<Room> Running => _running.Keys;

    public async Task<RoomAddress> Open(UniqueId playDataId, IReadOnlyList<MatchSeat> seats, IReadOnlyList<UserProfile> people)
    {
        var room = await Make(
            () => new Room(playDataId, seats, people, accounts, time, (ulong)Random.Shared.NextInt64(), _content.Value, _openPorts));
        var start = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        _running[room] = Run(room, start.Task);
        start.SetResult();
        return new RoomAddress(Address, await room.Port, room.BattleId);
    }

    public void SignIn(UniqueId userId, string token)
    {
        foreach (var room in _running.Keys)
            room.SignIn(userId, token);
    }

    public async Task GiveUp(UniqueId userId, UniqueId battleId)
    {
        foreach (var (room, end) in _running.Where(running => running.Key.BattleId == battleId))
            await await Task.WhenAny(room.GiveUp(userId), end);
    }

    public bool IsRunning(UniqueId battleId) => _running.Keys.Any(room => room.BattleId == battleId);

    public void Dispose()
    {
        _isOver = true;
        Task.WaitAll(_running.Values);
    }

    /// <summary>Creates a room on a thread of its own: loading a map takes time, and the room's host becomes the thread's current
    /// one.</summary>
    private static Task<Room> Make(Func<Room> make)
    {
        var made = new TaskCompletionSource<Room>(TaskCreationOptions.RunContinuationsAsynchronously);
        new Thread(Open) { IsBackground = true, Name = "Opening of a room" }.Start();
        return made.Task;

        void Open()
        {
            try
            {
                made.SetResult(make());
            }
            catch (Exception e)
            {
                made.SetException(e);
            }
        }
    }

    private async Task Run(Room room, Task start)
    {
        await start;
        var opened = time.GetTimestamp();
        using (room)
        {
            for (var due = time.GetTimestamp(); !room.IsOver && !_isOver; due = await WaitForNext(due))
                room.Step();
        }
        _running.TryRemove(room, out _);
        if (_isOver)
            return;
        if (_openPorts != null && (room.IsJoined || time.GetElapsedTime(opened) > _connectionTime))
            WarnIfUnreachable(room);
        await ReportEnd(room.BattleId);
    }

    /// <summary>Tells the operator once when players don't reach their rooms.</summary>
    private void WarnIfUnreachable(Room room)
    {
        if (!room.IsJoined && !_isUnreachable)
        {
            Log.Warning($"No player has reached battle {room.BattleId}. If that goes on, let the UDP ports {_openPorts} in through this "
                + "machine's firewall, and for players outside your network through your router");
        }
        _isUnreachable = !room.IsJoined;
    }

    private async Task ReportEnd(UniqueId battleId)
    {
        try
        {
            await accounts.End(battleId);
        }
        catch (Exception e)
        {
            // The account server asks for the running battles when it is back.
            Log.Info($"Reporting the end of battle {battleId} failed: {e.Message}");
        }
    }

    /// <summary>Waits for the next frame. Late frames aren't made up for here: the match's own clock does that.</summary>
    private async ValueTask<long> WaitForNext(long due)
    {
        var next = due + (long)(Clock.PhysicsDelta * time.TimestampFrequency);
        var now = time.GetTimestamp();
        if (next <= now)
        {
            await Task.Yield();
            return now;
        }
        await Wait(time.GetElapsedTime(now, next));
        return next;
    }
}
