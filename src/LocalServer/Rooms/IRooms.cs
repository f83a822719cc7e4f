using Duskroll.Battle.Net;
using Duskroll.Core.Ids;
using Duskroll.Players.Records;
using Done = System.Threading.Tasks.Task;
using Opening = System.Threading.Tasks.Task<Duskroll.LocalServer.Rooms.RoomAddress>;

namespace Duskroll.LocalServer.Rooms;

/// <summary>Runs battles.</summary>
public interface IRooms : IDisposable
{
    /// <summary>True when battles can be opened now.</summary>
    bool IsThere { get; }

    /// <summary>Opens a room for these players and nobody else. Bots take the free seats, and play as the simulated players in
    /// <paramref name="people"/>. Completes when the players can join.</summary>
    Opening Open(UniqueId playDataId, IReadOnlyList<MatchSeat> seats, IReadOnlyList<UserProfile> people);

    /// <summary>Called when a player has signed in again: his game identifies itself with this token from now on, also when it rejoins a
    /// running battle.</summary>
    void SignIn(UniqueId userId, string token);

    /// <summary>Removes a player from a battle for good. Completes when the accounts know what he used there. A battle that nobody has
    /// joined, or still can, ends.</summary>
    Done GiveUp(UniqueId userId, UniqueId battleId);

    /// <summary>Whether a battle still runs. One whose server has stopped doesn't.</summary>
    bool IsRunning(UniqueId battleId);
}

/// <summary>Address and id of an open battle.</summary>
public sealed record RoomAddress(string Host, int Port, UniqueId BattleId);
