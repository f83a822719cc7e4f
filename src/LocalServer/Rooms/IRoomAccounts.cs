using Duskroll.Battle.Net;
using Duskroll.Core.Ids;
using Answer = System.Threading.Tasks.Task<bool>;
using Done = System.Threading.Tasks.Task;

namespace Duskroll.LocalServer.Rooms;

/// <summary>What room servers ask of the accounts, from any thread.</summary>
public interface IRoomAccounts
{
    /// <summary>Takes gold for something in a battle; false when there isn't enough of it. The battle's report tells for how much of it
    /// he got something.</summary>
    Answer Pay(UniqueId userId, UniqueId battleId, int gold, string what);

    /// <summary>A player's tank stands in the match for the first time: it costs him the fuel. He has it back if the battle never
    /// ends.</summary>
    Done SpendFuel(UniqueId userId, UniqueId playDataId, UniqueId battleId);

    /// <summary>A player has lost his last life in a battle that goes on: there is nothing to come back for.</summary>
    Done Fall(UniqueId userId, UniqueId battleId);

    /// <summary>A player has left a battle that goes on, his line is broken, or he is back after he had left. What he used there is
    /// gone.</summary>
    Done Leave(UniqueId userId, UniqueId battleId, UsedStock used);

    /// <summary>How a match ended, for all accounts that took part. A failure is told by an exception, and the report comes
    /// again.</summary>
    Done Report(MatchReport report);

    /// <summary>A battle is over, with or without a result. Null after the rooms were away: any may have ended meanwhile.</summary>
    Done End(UniqueId? battleId) => Done.CompletedTask;
}
