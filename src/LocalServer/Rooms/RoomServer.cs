using System.Collections.Concurrent;
using System.Threading;
using System.Threading.Tasks;
using Duskroll.Battle.Net;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Rooms;

/// Plays the room servers on this machine: each battle has a thread of its own, from its opening until all have left.
public sealed class RoomServer(IRoomAccounts accounts, TimeProvider time, string address = "127.0.0.1") : IRooms
{
    private readonly ConcurrentDictionary<Room, Thread> _running = new();
    private volatile bool _isOver;

    /// The battles that go on.
    public int Count => _running.Count;

    public bool IsThere => !_isOver;

    internal ICollection<Room> Running => _running.Keys;

    public async Task<RoomAddress> Open(UniqueId playDataId, IReadOnlyList<MatchSeat> seats, IReadOnlyList<UserProfile> people)
    {
        var opened = new TaskCompletionSource<Room>(TaskCreationOptions.RunContinuationsAsynchronously);
        var thread = new Thread(() => Run(playDataId, seats, people, opened)) { IsBackground = true, Name = "Room" };
        thread.Start();
        var room = await opened.Task;
        return new RoomAddress(address, await room.Port, room.BattleId);
    }

    public void SignIn(UniqueId userId, string token)
    {
        foreach (var room in _running.Keys)
            room.SignIn(userId, token);
    }

    public bool IsFought(UniqueId battleId) => _running.Keys.Any(room => room.BattleId == battleId);

    public void Dispose()
    {
        _isOver = true;
        foreach (var thread in _running.Values)
            thread.Join();
    }

    private void Run(UniqueId playDataId, IReadOnlyList<MatchSeat> seats, IReadOnlyList<UserProfile> people, TaskCompletionSource<Room> opened)
    {
        Room room;
        try
        {
            room = new Room(playDataId, seats, people, accounts, time, (ulong)Random.Shared.NextInt64());
        }
        catch (Exception e)
        {
            opened.SetException(e);
            return;
        }
        _running[room] = Thread.CurrentThread;
        opened.SetResult(room);
        using (room)
        {
            for (var due = time.GetTimestamp(); !room.IsOver && !_isOver; due = WaitForNext(due))
                room.Step();
        }
        _running.TryRemove(room, out _);
    }

    /// One frame for each step. What was late is not made up for by hurrying: the match's own clock does that.
    private long WaitForNext(long due)
    {
        var next = due + (long)(Clock.PhysicsDelta * time.TimestampFrequency);
        var now = time.GetTimestamp();
        if (next <= now)
            return now;
        Thread.Sleep(time.GetElapsedTime(now, next));
        return next;
    }
}
