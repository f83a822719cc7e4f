/*
 * Joins two ends of a server line in one process, through the test's folder, and checks that a
 * question gets its answer while the line is open and fails with IOException at both ends once it
 * is closed.
 */
using System.Threading;
using Duskroll.Engine.Tests;
using Duskroll.LocalServer.Rooms;

namespace Duskroll.Tests.Rooms;

public sealed class ServerLineTests : HostTest
{
    /// <summary>Whoever asks tries again after that, and after nothing else.</summary>
    [Fact]
    public async System.Threading.Tasks.Task AClosedLineIsALineThatFailed()
    {
        static System.Threading.Tasks.Task<object?> Answer(string question, System.Text.Json.JsonElement about) =>
            System.Threading.Tasks.Task.FromResult<object?>(7);
        var door = ServerLine.OpenDoor(Folder);
        // Started but not awaited: accepting ends only when the other side connects, which happens
        // below.
        var awaited = ServerLine.Await(door, Answer, CancellationToken.None);
        using var line = await ServerLine.Connect(Folder, Answer, CancellationToken.None);
        using var other = await awaited;
        Assert.Equal(7, await line.Ask<int>("seven"));
        line.Dispose();
        await Assert.ThrowsAsync<IOException>(() => line.Ask<int>("seven"));
        await other.Ended;
        await Assert.ThrowsAsync<IOException>(() => other.Ask<int>("seven"));
    }
}
