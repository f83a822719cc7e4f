using Duskroll.Battle.Net;
using Duskroll.Core.Ids;
using Duskroll.Players.Records;
using Done = System.Threading.Tasks.Task;
using Opening = System.Threading.Tasks.Task<Duskroll.LocalServer.Rooms.RoomAddress>;

namespace Duskroll.LocalServer.Rooms;

/// <summary>Has battles fought.</summary>
public interface IRooms : IDisposable
{
    /// <summary>Whether battles can be opened now.</summary>
    bool IsThere { get; }

    /// <summary>Opens a room in which a play is fought by these players and nobody else; bots take the free seats, and play the people.
    /// The answer comes when the players can join.</summary>
    Opening Open(UniqueId playDataId, IReadOnlyList<MatchSeat> seats, IReadOnlyList<UserProfile> people);

    /// <summary>A player has signed in anew, and his game proves itself with this token from now on: also where it comes back to a
    /// battle that goes on.</summary>
    void SignIn(UniqueId userId, string token);

    /// <summary>A player has no place in this battle any more. When it is done the accounts know what he used there. Where nobody has come
    /// and nobody will, it ends.</summary>
    Done GiveUp(UniqueId userId, UniqueId battleId);

    /// <summary>Whether a battle may still end. One whose server has stopped never will.</summary>
    bool IsFought(UniqueId battleId);
}

/// <summary>Where a battle is fought, and which one it is.</summary>
public sealed record RoomAddress(string Host, int Port, UniqueId BattleId);
