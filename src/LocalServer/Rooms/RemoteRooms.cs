/*
 * Links the account server to the room process over a ServerPipe and turns IRooms calls into
 * questions for it. StayConnected runs from construction to Dispose: it connects, saves the
 * results that waited, loads the running battles, and only then publishes the pipe in _line, which
 * the public methods use. Meanwhile, questions from the rooms arrive in Answer, which passes them
 * to the accounts. Both directions share _running, which is replaced with each connection attempt.
 */
using System.Collections.Concurrent;
using System.Text.Json;
using System.Threading;
using System.Threading.Tasks;
using Duskroll.Battle.Net;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Rooms;

/// <summary>Connects the account server to rooms in a process of their own, where battles go on while the account server restarts.
/// Reconnects automatically.</summary>
public sealed class RemoteRooms : IRooms
{
    private static readonly TimeSpan _pause = TimeSpan.FromSeconds(1);

    /// <summary>Maximum time that the start is delayed, when many battles ended while the account server was down.</summary>
    private static readonly TimeSpan _maxStartDelay = TimeSpan.FromSeconds(10);

    private readonly IRoomAccounts _accounts;
    private readonly string _folder;
    private readonly bool _isOpen;
    private readonly LogLimit _log = new(TimeProvider.System, atOnce: 1);
    private readonly CancellationTokenSource _end = new();
    private readonly TaskCompletionSource _start = new();
    private readonly Task _connecting;
    /// <summary>
    /// Null until the waiting results and running battles are transferred, so the pipe can be
    /// connected while IsThere is still false.
    /// </summary>
    private volatile ServerPipe? _line;

    /// <summary>Running battles of the connected server. False marks one whose end was reported before its opening.</summary>
    private volatile ConcurrentDictionary<UniqueId, bool> _running = [];

    /// <summary>Returns when all waiting results are saved, so that players who sign in find what their battles brought.</summary>
    public RemoteRooms(IRoomAccounts accounts, string folder, bool isOpen = false)
    {
        (_accounts, _folder, _isOpen) = (accounts, folder, isOpen);
        _connecting = Task.Run(StayConnected);
        // Blocks the caller for at most ten seconds. A failed first attempt also releases it;
        // connecting goes on in the background either way.
        _start.Task.Wait(_maxStartDelay);
    }

    public bool IsThere => _line != null;

    public async Task<RoomAddress> Open(UniqueId playDataId, IReadOnlyList<MatchSeat> seats, IReadOnlyList<UserProfile> people)
    {
        var line = _line ?? throw new IOException("The room server isn't there");
        // Taken before asking: after a reconnect, _running is filled from the server's own list,
        // and beginning the same battle there a second time would remove it.
        var fought = _running;
        var room = await line.Ask<RoomAddress>(nameof(Open), new Wish(playDataId, seats, people));
        Begin(fought, room.BattleId);
        return room;
    }

    public void SignIn(UniqueId userId, string token) => Send(nameof(SignIn), new Proof(userId, token));

    /// <summary>Does nothing while the room server is down, because then no other battle can be opened, either.</summary>
    public Task GiveUp(UniqueId userId, UniqueId battleId) =>
        _line?.Ask<bool>(nameof(GiveUp), new Place(userId, battleId)) ?? Task.CompletedTask;

    /// <summary>True while the room server is down, because nobody knows.</summary>
    public bool IsRunning(UniqueId battleId) => _line == null || _running.GetValueOrDefault(battleId);

    public void Dispose()
    {
        _end.Cancel();
        // Waits for the loop to end. A result that is being saved isn't cut off, because
        // SaveReport doesn't get the token.
        _connecting.GetAwaiter().GetResult();
    }

    /// <summary>
    /// Doesn't wait for the answer, and drops the message while the room server is down.
    /// </summary>
    private void Send(string what, object about) => _line?.Ask<bool>(what, about).ContinueWith(
        static told => Log.Warning($"Announcing a sign-in to the room server failed: {told.Exception!.InnerException!.Message}"),
        TaskContinuationOptions.OnlyOnFaulted);

    /// <summary>
    /// Counterpart of the End case in Answer; the two can come in either order. Opening first: true
    /// is added, and the end removes it. End first: it leaves false, TryAdd fails, and the mark is
    /// removed. So a battle may begin only once in each dictionary.
    /// </summary>
    private static void Begin(ConcurrentDictionary<UniqueId, bool> fought, UniqueId battle)
    {
        if (!fought.TryAdd(battle, true))
            fought.TryRemove(battle, out _);
    }

    private async Task StayConnected()
    {
        while (!_end.IsCancellationRequested)
        {
            try
            {
                // Replaced before connecting, because Answer can get the end of a battle before
                // the list of running ones has come.
                var fought = _running = [];
                using var line = await ServerPipe.Connect(_folder, Answer, _isOpen, _end.Token);
                foreach (var report in await line.Ask<List<MatchReport>>(nameof(RoomHost.Untold)).WaitAsync(_end.Token))
                    await SaveReport(report, line);
                foreach (var battle in await line.Ask<List<UniqueId>>(nameof(RoomServer.Running)).WaitAsync(_end.Token))
                    Begin(fought, battle);
                _line = line;
                _start.TrySetResult();
                if (!line.IsWithinProcess)
                    Log.Info("The accounts are connected to the room server");
                // Has to follow the setting of _line: until then, IsRunning says true for any
                // battle.
                await _accounts.End(null);
                await line.Ended.WaitAsync(_end.Token);
                Log.Info("The accounts lost the room server; no new battles begin until it is back");
            }
            catch (Exception e)
            {
                if (e is not (TimeoutException or OperationCanceledException))
                    _log.Write(Log.Level.Warning, $"The room server can't be used: {e.Message}");
            }
            _line = null;
            _start.TrySetResult();
            // WhenAny doesn't throw when the delay is cancelled, so Dispose ends the loop at its
            // condition.
            await Task.WhenAny(Task.Delay(_pause, _end.Token));
        }
    }

    private async Task SaveReport(MatchReport report, ServerPipe line)
    {
        try
        {
            await _accounts.Report(report);
            // Only after saving: if the connection breaks in between, the room server still has
            // the result and sends it again. So the accounts can get the same one twice.
            await line.Ask<bool>(nameof(RoomHost.Forget), report.BattleId);
        }
        catch (Exception e)
        {
            // Repeated with the next connection. The other results don't wait for that.
            Log.Error($"Saving the result of battle {report.BattleId} failed", e);
        }
    }

    /// <summary>
    /// Questions without a result of their own are answered with true, because RoomHost waits for a
    /// bool.
    /// </summary>
    private async Task<object?> Answer(string question, JsonElement about)
    {
        switch (question)
        {
            case nameof(IRoomAccounts.Pay):
                var bill = ServerPipe.Read<Bill>(about);
                return await _accounts.Pay(bill.UserId, bill.BattleId, bill.Gold, bill.What);
            case nameof(IRoomAccounts.SpendFuel):
                var start = ServerPipe.Read<Start>(about);
                await _accounts.SpendFuel(start.UserId, start.PlayDataId, start.BattleId);
                return true;
            case nameof(IRoomAccounts.Fall):
                var place = ServerPipe.Read<Place>(about);
                await _accounts.Fall(place.UserId, place.BattleId);
                return true;
            case nameof(IRoomAccounts.Leave):
                var end = ServerPipe.Read<Farewell>(about);
                await _accounts.Leave(end.UserId, end.BattleId, end.Used);
                return true;
            case nameof(IRoomAccounts.Report):
                await _accounts.Report(ServerPipe.Read<MatchReport>(about));
                return true;
            case nameof(IRoomAccounts.End):
                var ended = ServerPipe.Read<UniqueId>(about);
                // An end without an entry came before its opening, so false is left for Begin to
                // find. This precedes the call to the accounts, so that IsRunning is already false
                // for them.
                if (!_running.TryRemove(ended, out _))
                    _running[ended] = false;
                await _accounts.End(ended);
                return true;
            default:
                throw new InvalidDataException($"The accounts know no {question}");
        }
    }

    /// <summary>
    /// These records travel as JSON between two processes. The room server can outlive a restart of
    /// the account server, so a changed property can meet a side that still has the old form.
    /// </summary>
    internal sealed record Wish(UniqueId PlayDataId, IReadOnlyList<MatchSeat> Seats, IReadOnlyList<UserProfile> People);

    internal sealed record Place(UniqueId UserId, UniqueId BattleId);

    internal sealed record Proof(UniqueId UserId, string Token);

    internal sealed record Bill(UniqueId UserId, UniqueId BattleId, int Gold, string What);

    internal sealed record Farewell(UniqueId UserId, UniqueId BattleId, UsedStock Used);

    internal sealed record Start(UniqueId UserId, UniqueId PlayDataId, UniqueId BattleId);
}
