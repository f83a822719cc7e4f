/*
 * Answers each IRoomAccounts call with a completed task, so a room never waits for accounts.
 */
using System.Collections.Concurrent;
using Duskroll.Battle.Net;
using Duskroll.LocalServer.Rooms;
using Answer = System.Threading.Tasks.Task;

namespace Duskroll.Tests.Rooms;

/// <summary>Stands in for the account server: accepts everything, and keeps the battles' results.</summary>
internal sealed class AcceptingAccounts : IRoomAccounts
{
    /// <summary>
    /// Lets a room add reports while a test reads them, in order of arrival.
    /// </summary>
    public ConcurrentQueue<MatchReport> Reports { get; } = [];

    /// <summary>
    /// Grants any amount without looking at a balance.
    /// </summary>
    public System.Threading.Tasks.Task<bool> Pay(UniqueId userId, UniqueId battleId, int gold, string what) => Answer.FromResult(true);

    public Answer SpendFuel(UniqueId userId, UniqueId playDataId, UniqueId battleId) => Answer.CompletedTask;

    public Answer Fall(UniqueId userId, UniqueId battleId) => Answer.CompletedTask;

    public Answer Leave(UniqueId userId, UniqueId battleId, UsedStock used) => Answer.CompletedTask;

    public Answer Report(MatchReport report)
    {
        Reports.Enqueue(report);
        return Answer.CompletedTask;
    }
}
