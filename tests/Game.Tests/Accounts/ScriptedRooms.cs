using Duskroll.Battle.Net;
using Duskroll.LocalServer.Rooms;
using Duskroll.Players.Records;

namespace Duskroll.Tests.Accounts;

/// <summary>Rooms in which nothing happens. It is only written down who was to fight there.</summary>
internal sealed class ScriptedRooms : IRooms
{
    public bool IsThere { get; set; } = true;

    public System.Collections.Concurrent.ConcurrentQueue<IReadOnlyList<MatchSeat>> Opened { get; } = [];

    public System.Threading.Tasks.Task<RoomAddress> Open(
        UniqueId playDataId, IReadOnlyList<MatchSeat> seats, IReadOnlyList<UserProfile> people)
    {
        Opened.Enqueue(seats);
        return System.Threading.Tasks.Task.FromResult(new RoomAddress("127.0.0.1", 1, UniqueId.Generate()));
    }

    public void SignIn(UniqueId userId, string token)
    {
    }

    public void GiveUp(UniqueId userId, UniqueId battleId)
    {
    }

    public bool IsFought(UniqueId battleId) => false;

    public void Dispose()
    {
    }
}
