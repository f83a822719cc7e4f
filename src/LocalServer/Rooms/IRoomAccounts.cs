using Duskroll.Battle.Net;
using Duskroll.Core.Ids;
using Answer = System.Threading.Tasks.Task<bool>;
using Done = System.Threading.Tasks.Task;

namespace Duskroll.LocalServer.Rooms;

/// What room servers ask of the accounts, from any thread.
public interface IRoomAccounts
{
    /// Takes gold for something in a battle; false when there isn't enough of it. The battle's report tells for how much of it
    /// he got something.
    Answer Pay(UniqueId userId, UniqueId battleId, int gold, string what);

    /// A player's tank stands in the match for the first time: it costs him the fuel. He has it back if the battle never ends.
    Done SpendFuel(UniqueId userId, UniqueId playDataId, UniqueId battleId);

    /// How a match ended, for all accounts that took part. A failure is told by an exception, and the report comes again.
    Done Report(MatchReport report);
}
