/*
 * Tests both ends of the pipe between servers in one process. One test connects two real ends,
 * closes one and expects IOException from both. The other accepts with a real end but plays the
 * partner by hand over a raw pipe, so that it can send introductions that a real end would not,
 * and then looks for the complaint in the log or in the exception.
 */
using System.Collections.Concurrent;
using System.IO.Pipes;
using System.Text;
using System.Threading;
using Duskroll.Engine.Storage;
using Duskroll.Engine.Tests;
using Duskroll.LocalServer.Rooms;
using Duskroll.Server;

namespace Duskroll.Tests.Rooms;

public sealed class ServerPipeTests : HostTest
{
    /// <summary>A closed connection must raise the exception that makes callers retry.</summary>
    [Fact]
    public async System.Threading.Tasks.Task AClosedLineIsALineThatFailed()
    {
        static System.Threading.Tasks.Task<object?> Answer(string question, System.Text.Json.JsonElement about) =>
            System.Threading.Tasks.Task.FromResult<object?>(7);
        var pipe = ServerPipe.Create(Folder);
        var awaited = ServerPipe.Accept(pipe, Answer, isOpen: false, CancellationToken.None);
        using var line = await ServerPipe.Connect(Folder, Answer, isOpen: false, CancellationToken.None);
        using var other = await awaited;
        Assert.Equal(7, await line.Ask<int>("seven"));
        line.Dispose();
        await Assert.ThrowsAsync<IOException>(() => line.Ask<int>("seven"));
        await other.Ended;
        await Assert.ThrowsAsync<IOException>(() => other.Ask<int>("seven"));
    }

    /// <summary>The room server and the account server may run different versions, or only one of them may be open to other machines: the
    /// log says so.</summary>
    [Theory]
    [InlineData("{}", "update_available")]
    [InlineData("""{"Protocol":99}""", "update_available")]
    [InlineData("""{"Protocol":this one,"IsOpen":true}""", "closed to other machines, and")]
    public async System.Threading.Tasks.Task ServersThatDoNotFitSaySo(string introduction, string told)
    {
        // The accept may go on and log on a pool thread while the test runs, so the queue must
        // bear concurrent use.
        var lines = new ConcurrentQueue<string>();
        void Listen(Log.Level level, string text) => lines.Enqueue(text);
        Log.Written += Listen;
        var awaited = ServerPipe.Accept(
            ServerPipe.Create(Folder), (_, _) => throw new InvalidOperationException(), isOpen: false, CancellationToken.None);
        using var other = new NamedPipeClientStream(
            ".", UserFolder.PipeOf(Path.GetFullPath(Folder), "rooms"), PipeDirection.InOut, PipeOptions.Asynchronous);
        await other.ConnectAsync();
        // An answer that comes before the request is ignored.
        using var requests = new StreamReader(other);
        await requests.ReadLineAsync();
        // Attribute arguments must be constants, so the current version is filled in here: were it
        // 4, the third row would become {"Protocol":4,"IsOpen":true}. The other rows stay as they
        // are.
        introduction = introduction.Replace("this one", $"{ProtocolVersion.Current}", StringComparison.Ordinal);
        await other.WriteAsync(Encoding.UTF8.GetBytes($$"""{"Id":1,"Body":{{introduction}}}""" + "\n"));
        try
        {
            (await awaited).Dispose();
        }
        catch (IOException e)
        {
            // The misfit may be told by the exception instead of the log. Both go to one queue, so
            // the assertion below accepts either.
            lines.Enqueue(e.Message);
        }
        // The event is static and outlives the test, so the listener goes before the assertion can
        // throw.
        Log.Written -= Listen;
        Assert.Contains(lines, line => line.Contains(told, StringComparison.Ordinal));
    }
}
