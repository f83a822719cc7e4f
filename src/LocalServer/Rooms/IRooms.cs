using Duskroll.Battle.Net;
using Duskroll.Core.Ids;
using Opening = System.Threading.Tasks.Task<Duskroll.LocalServer.Rooms.RoomAddress>;

namespace Duskroll.LocalServer.Rooms;

/// Has battles fought.
public interface IRooms
{
    /// Opens a room in which a play is fought by these players and nobody else; bots take the free seats. The answer comes
    /// when the players can join.
    Opening Open(UniqueId playDataId, IReadOnlyList<MatchSeat> seats);
}

/// Where a battle is fought, and which one it is.
public sealed record RoomAddress(string Host, int Port, UniqueId BattleId);
