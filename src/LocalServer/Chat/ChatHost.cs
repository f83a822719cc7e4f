using System.Security.Cryptography.X509Certificates;
using System.Text.Json;
using System.Threading;
using System.Threading.Tasks;
using Duskroll.LocalServer.Rooms;
using Duskroll.Server;

namespace Duskroll.LocalServer.Chat;

/// <summary>The chat of an account server that may be stopped and started again meanwhile: who is in the chat goes on as he was.</summary>
public sealed class ChatHost : IChatAccounts, IDisposable
{
    /// <summary>Where the accounts find it.</summary>
    internal const string Door = "chat";

    private readonly CancellationTokenSource _end = new();
    private readonly string _folder;
    private readonly LogLimit _log;
    private readonly Task _serving;
    private volatile ServerLine? _accounts;

    public ChatHost(TimeProvider time, string folder, int port = 0, int historyPort = 0, X509Certificate2? certificate = null)
    {
        (_folder, _log) = (folder, new LogLimit(time, atOnce: 1));
        Chat = new ChatServer(this, time, folder, port, historyPort, certificate);
        var door = ServerLine.OpenDoor(folder, Door);
        _serving = Task.Run(() => Serve(door));
    }

    public ChatServer Chat { get; }

    public Task<ChatPerson?> Admit(RoomTicket ticket) => Ask<ChatPerson?>(nameof(Admit), ticket);

    public Task<ChatPerson?> Find(UniqueId publicId) => Ask<ChatPerson?>(nameof(Find), publicId);

    public Task Hear(IChatAccounts.Listener listener) => Ask<object?>(nameof(Hear), listener);

    public Task<List<Dictionary<string, string>>> TakeFeats(UniqueId publicId) =>
        Ask<List<Dictionary<string, string>>>(nameof(TakeFeats), publicId);

    public void Dispose()
    {
        _end.Cancel();
        _serving.GetAwaiter().GetResult();
        Chat.Dispose();
    }

    private Task<T> Ask<T>(string question, object about) =>
        _accounts?.Ask<T>(question, about) ?? throw new IOException("The account server isn't there");

    private async Task Serve(System.IO.Pipes.NamedPipeServerStream door)
    {
        while (true)
        {
            try
            {
                using var line = await ServerLine.Await(door, Answer, Chat.UsesTls, _end.Token);
                _accounts = line;
                Log.Info("The account server is there");
                await line.Ended.WaitAsync(_end.Token);
                Log.Info("The account server has gone; the chat goes on");
            }
            catch (OperationCanceledException)
            {
                return;
            }
            catch (IOException e)
            {
                _log.Write(Log.Level.Warning, $"The account server can't be used: {e.Message}");
            }
            _accounts = null;
            door = ServerLine.OpenDoor(_folder, Door);
        }
    }

    private async Task<object?> Answer(string question, JsonElement about)
    {
        if (question != nameof(IChat.Tell))
            throw new InvalidDataException($"The chat knows no {question}");
        var news = ServerLine.Read<RemoteChat.News>(about);
        // Who may hear it is asked over this line: it has to go on listening.
        await Task.Run(() => Chat.Tell(news.Room, news.Message));
        return true;
    }
}
