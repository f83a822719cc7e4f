using Duskroll.Battle.Net;
using Duskroll.Core.Ids;
using Answer = System.Threading.Tasks.Task<bool>;
using Done = System.Threading.Tasks.Task;

namespace Duskroll.LocalServer.Rooms;

/// <summary>What room servers ask the account server. Thread-safe.</summary>
public interface IRoomAccounts
{
    /// <summary>Charges gold for something in a battle. Returns false when there isn't enough. The battle's report says for how much of it
    /// the player got something.</summary>
    Answer Pay(UniqueId userId, UniqueId battleId, int gold, string what);

    /// <summary>Charges the fuel when a player's tank first enters the match. It is refunded if the battle never ends.</summary>
    Done SpendFuel(UniqueId userId, UniqueId playDataId, UniqueId battleId);

    /// <summary>Called when a player has lost his last life in a running battle, and so can't rejoin.</summary>
    Done Fall(UniqueId userId, UniqueId battleId);

    /// <summary>Called when a player leaves a running battle, loses his connection, or is back after he had left. Deducts what he has used
    /// there.</summary>
    Done Leave(UniqueId userId, UniqueId battleId, UsedStock used);

    /// <summary>Reports a match's result for all accounts that took part. Throws when that fails; the report is repeated then.</summary>
    Done Report(MatchReport report);

    /// <summary>Called when a battle has ended, with or without a result. Null after the rooms were away: any may have ended
    /// meanwhile.</summary>
    Done End(UniqueId? battleId) => Done.CompletedTask;
}
