/*
 * Keeps one line to the chat process open from a background task and uses it both ways. Tell only
 * puts messages into a bounded queue, which StayConnected sends in order, while Answer passes the
 * chat's questions on to the accounts. When the line ends or fails, the loop waits for a moment
 * and connects again, until Dispose cancels it.
 */
using System.Text.Json;
using System.Threading;
using System.Threading.Channels;
using System.Threading.Tasks;
using Duskroll.LocalServer.Rooms;
using Duskroll.Server;
using static Duskroll.Social.Chat.ChatController;

namespace Duskroll.LocalServer.Chat;

/// <summary>Connects the account server to a chat in a process of its own. Reconnects automatically; messages are queued
/// meanwhile.</summary>
public sealed class RemoteChat : IChat
{
    private const int MaxQueued = 1000;

    private static readonly TimeSpan _pause = TimeSpan.FromSeconds(1);

    private readonly IChatAccounts _accounts;
    private readonly string _folder;
    /// <summary>
    /// When 1000 messages are waiting, the oldest gives way to the new one, so Tell neither blocks
    /// nor fails during a long outage.
    /// </summary>
    private readonly Channel<News> _news =
        Channel.CreateBounded<News>(new BoundedChannelOptions(MaxQueued) { FullMode = BoundedChannelFullMode.DropOldest });
    private readonly CancellationTokenSource _end = new();
    private readonly LogLimit _log = new(TimeProvider.System, atOnce: 1);
    private readonly Task _connecting;

    public RemoteChat(IChatAccounts accounts, string folder, int port, int historyPort, bool usesTls)
    {
        (_accounts, _folder, Port, HistoryPort, UsesTls) = (accounts, folder, port, historyPort, usesTls);
        // Started last, because the loop uses the fields and properties set above.
        _connecting = Task.Run(StayConnected);
    }

    public int Port { get; }

    public int HistoryPort { get; }

    public bool UsesTls { get; }

    public void Tell(string room, ChatMessageObject message) => _news.Writer.TryWrite(new(room, message));

    public void Dispose()
    {
        _end.Cancel();
        // Waits for the loop, so that it no longer uses the accounts afterwards.
        _connecting.GetAwaiter().GetResult();
    }

    private async Task StayConnected()
    {
        while (!_end.IsCancellationRequested)
        {
            try
            {
                using var line = await ServerPipe.Connect(_folder, Answer, UsesTls, _end.Token, ChatHost.PipeName);
                while (!line.Ended.IsCompleted)
                {
                    // A message is only removed once the chat has received it.
                    while (_news.Reader.TryPeek(out var news))
                    {
                        await line.Ask<bool>(nameof(Tell), news).WaitAsync(_end.Token);
                        _news.Reader.TryRead(out _);
                    }
                    // WhenAny returns the task that finished first, and the second await rethrows
                    // its failure, so that a broken line or the cancellation reaches the catch
                    // block.
                    await await Task.WhenAny(line.Ended, _news.Reader.WaitToReadAsync(_end.Token).AsTask());
                }
            }
            catch (Exception e)
            {
                // Timeouts and cancellation are expected while the chat is down or this object is
                // disposed, so they aren't logged.
                if (e is not (TimeoutException or OperationCanceledException))
                    _log.Write(Log.Level.Warning, $"The chat server can't be used: {e.Message}");
            }
            // WhenAny completes normally even if the delay is cancelled, so the loop ends by its
            // own condition instead of an exception.
            await Task.WhenAny(Task.Delay(_pause, _end.Token));
        }
    }

    private async Task<object?> Answer(string question, JsonElement about) => question switch
    {
        nameof(IChatAccounts.Admit) => await _accounts.Admit(ServerPipe.Read<RoomTicket>(about)),
        nameof(IChatAccounts.Find) => await _accounts.Find(ServerPipe.Read<UniqueId>(about)),
        nameof(IChatAccounts.TakeFeats) => await _accounts.TakeFeats(ServerPipe.Read<UniqueId>(about)),
        nameof(IChatAccounts.Hear) => await Hear(ServerPipe.Read<IChatAccounts.Listener>(about)),
        _ => throw new InvalidDataException($"The accounts know no {question}"),
    };

    /// <summary>
    /// Gives the call without a result the same shape as the other answers.
    /// </summary>
    private async Task<object?> Hear(IChatAccounts.Listener listener)
    {
        await _accounts.Hear(listener);
        return null;
    }

    internal sealed record News(string Room, ChatMessageObject Message);
}
