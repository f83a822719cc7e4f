/*
 * Connects a ChatServer with the account server over a named pipe. Serve runs in the background
 * for the host's whole life and holds one connection at a time, which it publishes in _accounts.
 * The chat's questions go out through Ask, and the account server's messages come in through
 * Answer. While there is no connection, questions fail with an IOException, and Serve waits on a
 * new pipe.
 */
using System.Security.Cryptography.X509Certificates;
using System.Text.Json;
using System.Threading;
using System.Threading.Tasks;
using Duskroll.LocalServer.Rooms;
using Duskroll.Server;

namespace Duskroll.LocalServer.Chat;

/// <summary>Runs the chat in a process of its own. The account server can restart meanwhile, without interrupting the chat.</summary>
public sealed class ChatHost : IChatAccounts, IDisposable
{
    /// <summary>Name of the pipe to the account server.</summary>
    internal const string PipeName = "chat";

    private readonly CancellationTokenSource _end = new();
    private readonly string _folder;
    private readonly LogLimit _log;
    private readonly Task _serving;
    /// <summary>
    /// Written by Serve and read by the threads that ask; null until the first connection.
    /// </summary>
    private volatile ServerPipe? _accounts;

    public ChatHost(TimeProvider time, string folder, int port = 0, int historyPort = 0, X509Certificate2? certificate = null)
    {
        (_folder, _log) = (folder, new LogLimit(time, atOnce: 1));
        // The chat has to exist before Serve starts, which uses it for UsesTls and in Answer.
        Chat = new ChatServer(this, time, folder, port, historyPort, certificate);
        var pipe = ServerPipe.Create(folder, PipeName);
        _serving = Task.Run(() => Serve(pipe));
    }

    public ChatServer Chat { get; }

    public Task<ChatPerson?> Admit(RoomTicket ticket) => Ask<ChatPerson?>(nameof(Admit), ticket);

    public Task<ChatPerson?> Find(UniqueId publicId) => Ask<ChatPerson?>(nameof(Find), publicId);

    public Task Hear(IChatAccounts.Listener listener) => Ask<object?>(nameof(Hear), listener);

    public Task<List<Dictionary<string, string>>> TakeFeats(UniqueId publicId) =>
        Ask<List<Dictionary<string, string>>>(nameof(TakeFeats), publicId);

    public void Dispose()
    {
        // Cancelling makes Serve return, and only then is the chat disposed, because Serve still
        // uses it.
        _end.Cancel();
        _serving.GetAwaiter().GetResult();
        Chat.Dispose();
    }

    /// <summary>
    /// The field is read just once, so it can't turn null between the check and the call. The
    /// exception is thrown at the call itself, not through the returned task.
    /// </summary>
    private Task<T> Ask<T>(string question, object about) =>
        _accounts?.Ask<T>(question, about) ?? throw new IOException("The account server isn't there");

    private async Task Serve(System.IO.Pipes.NamedPipeServerStream pipe)
    {
        while (true)
        {
            try
            {
                using var line = await ServerPipe.Accept(pipe, Answer, Chat.UsesTls, _end.Token);
                _accounts = line;
                if (!line.IsWithinProcess)
                    Log.Info("The chat is connected to the account server");
                // Waiting here keeps the line from being disposed while it is in use.
                await line.Ended.WaitAsync(_end.Token);
                if (!line.IsWithinProcess)
                    Log.Info("The chat lost the account server, and goes on");
            }
            catch (OperationCanceledException)
            {
                return;
            }
            catch (IOException e)
            {
                // Limited, because the loop tries again at once and could fill the log.
                _log.Write(Log.Level.Warning, $"The account server can't be used: {e.Message}");
            }
            _accounts = null;
            pipe = ServerPipe.Create(_folder, PipeName);
        }
    }

    private async Task<object?> Answer(string question, JsonElement about)
    {
        if (question != nameof(IChat.Tell))
            throw new InvalidDataException($"The chat knows no {question}");
        var news = ServerPipe.Read<RemoteChat.News>(about);
        // Not awaited on this thread: the chat asks the accounts over the same connection.
        await Task.Run(() => Chat.Tell(news.Room, news.Message));
        // Reached only when Tell has finished; its exceptions leave this method instead of an
        // answer.
        return true;
    }
}
