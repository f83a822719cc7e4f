using Duskroll.Battle.Net;
using Duskroll.Core.Ids;
using Duskroll.Players.Records;
using Opening = System.Threading.Tasks.Task<Duskroll.LocalServer.Rooms.RoomAddress>;

namespace Duskroll.LocalServer.Rooms;

/// Has battles fought.
public interface IRooms : IDisposable
{
    /// Whether battles can be opened now.
    bool IsThere { get; }

    /// Opens a room in which a play is fought by these players and nobody else; bots take the free seats, and play the people.
    /// The answer comes when the players can join.
    Opening Open(UniqueId playDataId, IReadOnlyList<MatchSeat> seats, IReadOnlyList<UserProfile> people);

    /// A player has signed in anew, and his game proves itself with this token from now on: also where it comes back to a
    /// battle that goes on.
    void SignIn(UniqueId userId, string token);

    /// A player doesn't come to this battle any more. Where nobody has come and nobody will, it ends.
    void GiveUp(UniqueId userId, UniqueId battleId);

    /// Whether a battle may still end. One whose server has stopped never will.
    bool IsFought(UniqueId battleId);
}

/// Where a battle is fought, and which one it is.
public sealed record RoomAddress(string Host, int Port, UniqueId BattleId);
