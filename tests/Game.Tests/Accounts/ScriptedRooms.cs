/*
 * Stands in for the battle rooms in account tests, recording what Open is asked for and passing
 * calls on to Real where one is set.
 */
using Duskroll.Battle.Net;
using Duskroll.LocalServer.Rooms;
using Duskroll.Players.Records;

namespace Duskroll.Tests.Accounts;

/// <summary>Records the players for each room, and runs no battles unless <see cref="Real"/> is set.</summary>
internal sealed class ScriptedRooms : IRooms
{
    public IRooms? Real { get; set; }

    public bool IsThere { get; set; } = true;

    /// <summary>A battle that counts as running.</summary>
    public UniqueId? Fought { get; set; }

    public System.Collections.Concurrent.ConcurrentQueue<IReadOnlyList<MatchSeat>> Opened { get; } = [];

    public System.Collections.Concurrent.ConcurrentQueue<UniqueId> Plays { get; } = [];

    public System.Threading.Tasks.Task<RoomAddress> Open(
        UniqueId playDataId, IReadOnlyList<MatchSeat> seats, IReadOnlyList<UserProfile> people)
    {
        // Both queues are filled before the room is opened, so a request is recorded even if Real
        // fails.
        Plays.Enqueue(playDataId);
        Opened.Enqueue(seats);
        // Without Real, the caller gets a finished task with a loopback address and a new id,
        // though nothing listens there for this call.
        return Real?.Open(playDataId, seats, people)
            ?? System.Threading.Tasks.Task.FromResult(new RoomAddress("127.0.0.1", 1, UniqueId.Generate()));
    }

    public void SignIn(UniqueId userId, string token)
    {
    }

    public System.Threading.Tasks.Task GiveUp(UniqueId userId, UniqueId battleId) =>
        Real?.GiveUp(userId, battleId) ?? System.Threading.Tasks.Task.CompletedTask;

    /// <summary>
    /// Fought only matters while Real is null, because an answer of false from Real is not
    /// replaced.
    /// </summary>
    public bool IsRunning(UniqueId battleId) => Real?.IsRunning(battleId) ?? battleId == Fought;

    public void Dispose()
    {
    }
}
