using System.Collections.Concurrent;
using System.IO.Pipes;
using System.Text.Json;
using System.Threading;
using System.Threading.Tasks;
using Duskroll.Engine.Storage;
using Duskroll.LocalServer.Accounts;
using Duskroll.Server;

namespace Duskroll.LocalServer.Rooms;

/// <summary>Connection between two server processes on this machine that use the same folder. Either can send requests to the other, over a
/// named pipe that only the user who runs both can open. Each message is a line of JSON.</summary>
internal sealed class ServerPipe : IDisposable
{
    private const string Rooms = "rooms";
    private const string Introduce = "introduce";
    private const PipeOptions Access = PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly;

    private readonly ConcurrentDictionary<int, TaskCompletionSource<JsonElement>> _asked = [];
    private readonly TaskCompletionSource<Introduction> _met = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private readonly SemaphoreSlim _turn = new(1, 1);
    private readonly PipeStream _pipe;
    private readonly Func<string, JsonElement, Task<object?>> _answer;
    private readonly Introduction _own;
    private volatile bool _isOver;
    private int _questions;

    private ServerPipe(PipeStream pipe, Func<string, JsonElement, Task<object?>> answer, bool isOpen)
    {
        (_pipe, _answer, _own) = (pipe, answer, new(ProtocolVersion.Current, isOpen, Environment.ProcessId));
        Ended = Task.Run(Listen);
    }

    /// <summary>Completes when the connection has ended for any reason. Never fails.</summary>
    public Task Ended { get; }

    /// <summary>True when both servers run in one process. They start and stop together, which needs no line in the log.</summary>
    public bool IsWithinProcess { get; private set; }

    /// <summary>Creates the pipe that the other server can connect to from now on. Each listening server of a folder has a name of its
    /// own.</summary>
    public static NamedPipeServerStream Create(string folder, string name = Rooms) =>
        new(NameOf(folder, name), PipeDirection.InOut, 1, PipeTransmissionMode.Byte, Access);

    /// <summary>Waits until the other server connects. Throws an <see cref="IOException"/> when it has another protocol version.</summary>
    public static Task<ServerPipe> Accept(
        NamedPipeServerStream pipe, Func<string, JsonElement, Task<object?>> answer, bool isOpen, CancellationToken end) =>
        Open(pipe, pipe.WaitForConnectionAsync(end), answer, isOpen, end);

    /// <summary>Connects to the other server. Throws a <see cref="TimeoutException"/> when it doesn't listen, and an
    /// <see cref="IOException"/> when it has another protocol version.</summary>
    public static async Task<ServerPipe> Connect(
        string folder, Func<string, JsonElement, Task<object?>> answer, bool isOpen, CancellationToken end, string name = Rooms)
    {
        var pipe = new NamedPipeClientStream(".", NameOf(folder, name), PipeDirection.InOut, Access);
        return await Open(pipe, pipe.ConnectAsync(0, end), answer, isOpen, end);
    }

    /// <summary>Sends a request. Throws an <see cref="IOException"/> when the other server fails, or disconnects before it has
    /// answered.</summary>
    public async Task<T> Ask<T>(string question, object? about = null)
    {
        var id = Interlocked.Increment(ref _questions);
        var answer = new TaskCompletionSource<JsonElement>(TaskCreationOptions.RunContinuationsAsynchronously);
        _asked[id] = answer;
        await Send(new(id, question, Write(about), null));
        if (_isOver)
            answer.TrySetException(Gone());
        return Read<T>(await answer.Task);
    }

    public static T Read<T>(JsonElement value) => value.Deserialize<T>(AccountFile.Form)!;

    public void Dispose() => _pipe.Dispose();

    private static string NameOf(string folder, string name) => UserFolder.PipeOf(Path.GetFullPath(folder), name);

    private static async Task<ServerPipe> Open(
        PipeStream pipe, Task connection, Func<string, JsonElement, Task<object?>> answer, bool isOpen, CancellationToken end)
    {
        try
        {
            await connection;
            var line = new ServerPipe(pipe, answer, isOpen);
            line.CheckFit(await line.ExchangeIntroductions().WaitAsync(end));
            return line;
        }
        catch
        {
            await pipe.DisposeAsync();
            throw;
        }
    }

    private async Task<Introduction> ExchangeIntroductions()
    {
        var answer = Ask<Introduction>(Introduce, _own);
        // The other server asks the same, and may disconnect once it has the answer.
        if (await Task.WhenAny(answer, _met.Task) == _met.Task)
            return await _met.Task;
        try
        {
            return await answer;
        }
        catch (IOException) when (!_isOver)
        {
            // Servers older than the protocol's version numbers don't know the request.
            return _own with { Protocol = 0 };
        }
    }

    private void CheckFit(Introduction other)
    {
        IsWithinProcess = other.ProcessId == Environment.ProcessId;
        if (other.Protocol != _own.Protocol)
            throw new IOException(
                $"{ProtocolVersion.Refusal}: it speaks protocol {other.Protocol}, this one {_own.Protocol}. "
                + "Start the same version of both");
        if (other.IsOpen != _own.IsOpen)
            Log.Warning($"This server is {Describe(_own)} to other machines, and the one that it works with is {Describe(other)}: "
                + "players from there can't use both. Start both with --open");

        static string Describe(Introduction server) => server.IsOpen ? "open" : "closed";
    }

    private static JsonElement Write(object? value) => JsonSerializer.SerializeToElement(value, AccountFile.Form);

    private static IOException Gone() => new("The other server has gone");

    private async Task Listen()
    {
        try
        {
            using var reader = new StreamReader(_pipe);
            while (await reader.ReadLineAsync() is { } line)
                Handle(JsonSerializer.Deserialize<Message>(line, AccountFile.Form)!);
        }
        catch (Exception e)
        {
            if (e is not (IOException or ObjectDisposedException or OperationCanceledException))
                Log.Error("A message of another server on this machine can't be read", e);
        }
        _isOver = true;
        Dispose();
        foreach (var answer in _asked.Values)
            answer.TrySetException(Gone());
    }

    private void Handle(Message message)
    {
        if (message.Question != null)
            _ = Answer(message.Id, message.Question, message.Body);
        else if (_asked.TryRemove(message.Id, out var asked)
            && !(message.Fault == null ? asked.TrySetResult(message.Body) : asked.TrySetException(new IOException(message.Fault))))
            Log.Warning("A request was answered twice");
    }

    private async Task Answer(int id, string question, JsonElement about)
    {
        Message answer;
        if (question == Introduce)
            _met.TrySetResult(Read<Introduction>(about));
        try
        {
            answer = new(id, null, Write(question == Introduce ? _own : await _answer(question, about)), null);
        }
        catch (Exception e)
        {
            RemoteFault.Write($"Error in the response to {question}", e);
            answer = new(id, null, Write(null), e.Message);
        }
        try
        {
            await Send(answer);
        }
        catch (IOException)
        {
            // The other server has disconnected, and will ask again.
        }
    }

    private async Task Send(Message message)
    {
        byte[] line = [.. JsonSerializer.SerializeToUtf8Bytes(message, AccountFile.Form), (byte)'\n'];
        await _turn.WaitAsync();
        try
        {
            await _pipe.WriteAsync(line);
        }
        catch (Exception e) when (e is ObjectDisposedException or InvalidOperationException)
        {
            // The pipe was closed on this side.
            throw Gone();
        }
        finally
        {
            _turn.Release();
        }
    }

    /// <summary>The handshake.</summary>
    private sealed record Introduction(int Protocol, bool IsOpen, int ProcessId);

    /// <summary>A request, or the response to the one with this id.</summary>
    private sealed record Message(int Id, string? Question, JsonElement Body, string? Fault);
}
