using System.Threading;
using Duskroll.LocalServer.Rooms;
using Answer = System.Threading.Tasks.Task;

namespace Duskroll.Tests.Rooms;

/// <summary>Lets tests advance their clock faster than real time, although rooms run on threads of their own.</summary>
internal static class RoomPace
{
    /// <summary>Maximum time that a room may be behind: connections time out after some seconds.</summary>
    private static readonly TimeSpan _maxLag = TimeSpan.FromSeconds(0.5);

    private static readonly TimeSpan _patience = TimeSpan.FromMinutes(1);

    /// <summary>From now on, the clock advances only when all rooms of this server have caught up with it, and they step by it. Gives up
    /// for good when a room hangs. Returns the server.</summary>
    public static RoomServer Await(this ManualTime time, RoomServer rooms)
    {
        rooms.Wait = WaitOnClock;
        time.Advancing += AwaitRooms;
        return rooms;

        void AwaitRooms()
        {
            // Without rooms, nothing is allocated.
            if (rooms.Count > 0
                && !SpinWait.SpinUntil(() => rooms.Running.All(static room => room.Host.Clock.SinceFrame < _maxLag), _patience))
                time.Advancing -= AwaitRooms;
        }

        // Gives up after a while: the clock may stand still while the server ends.
        async Answer WaitOnClock(TimeSpan due)
        {
            var start = time.GetTimestamp();
            for (var looks = 0; looks < 100 && time.GetElapsedTime(start) < due; looks++)
                await Answer.Delay(1);
        }
    }
}
