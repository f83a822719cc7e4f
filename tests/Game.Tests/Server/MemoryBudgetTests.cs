/*
 * Checks that connections draw on a shared memory budget only beyond their own part, and that all
 * they borrowed comes back, also when a session ends on a malformed handshake.
 */
using System.Net;
using System.Text;
using Duskroll.LocalServer.Accounts;
using Duskroll.Server.Pomelo;

namespace Duskroll.Tests.Server;

public sealed class MemoryBudgetTests
{
    [Fact]
    public void GreedyConnectionsLeaveTheOthersTheirOwnPart()
    {
        var all = new MemoryBudget(100);
        // Each may hold 60, of which the first 10 don't count against the shared 100. Two
        // connections borrow 50 each and empty it; the other two find nothing.
        var greedy = Enumerable.Range(0, 4).Select(_ => new MemoryBudget(60, own: 10, all)).ToList();
        // The first two connections use up the shared 50, so the others have only their own part.
        Assert.Equal([true, true, false, false], greedy.Select(static line => line.TryReserve(60)));
        Assert.False(greedy[0].TryReserve(1));
        var honest = new MemoryBudget(60, own: 10, all);
        Assert.Equal((true, false), (honest.TryReserve(10), honest.TryReserve(1)));

        // The 5 that remain fit into the own part, so the full 50 goes back to the shared budget.
        greedy[0].Release(55);
        Assert.True(honest.TryReserve(50));
        honest.Release(60);
        greedy[1].Release(60);
        greedy[0].Release(5);
        Assert.True(all.TryReserve(100));
    }

    /// <summary>Some hundred of them would leave nothing for anybody else.</summary>
    [Fact]
    public async System.Threading.Tasks.Task AMalformedHandshakeReturnsItsMemory()
    {
        const int Shared = 8 << 20;
        var (all, time) = (new MemoryBudget(Shared), TimeProvider.System);
        // Commas alone are no JSON, but the body has to be held before that can be noticed.
        var handshake = PackageProtocol.Encode(PackageType.PKG_HANDSHAKE, Encoding.UTF8.GetBytes(new string(',', 20_000)));
        using var session = new Session(
            new MemoryStream(handshake), IPAddress.Loopback, static session => new ScriptedHandler(session), time, all, new(time));
        await session.Running;
        // Reserving the whole amount succeeds only if not a single byte is still held.
        Assert.True(all.TryReserve(Shared));
    }
}
