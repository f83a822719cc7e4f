/*
 * Runs battles in a RoomServer and stands in for the accounts there, passing each call on to the
 * account server over a named pipe. Serve accepts one connection after the other and publishes it
 * in _accounts; without one, such calls throw an IOException. Over the same pipe, Answer handles
 * what the account server asks of the rooms. Results are written to a file before they are sent
 * and removed once confirmed, so they outlast a lost connection or a restart of either side.
 */
using System.IO.Pipes;
using System.Text.Json;
using System.Threading;
using System.Threading.Tasks;
using Duskroll.Battle.Net;
using Duskroll.Engine.Storage;
using Duskroll.LocalServer.Accounts;

namespace Duskroll.LocalServer.Rooms;

/// <summary>Runs rooms in a process of their own. The account server can restart meanwhile; results wait for it.</summary>
public sealed class RoomHost : IRoomAccounts, IDisposable
{
    private const string ResultsFile = "results.json";

    /// <summary>
    /// Also serves as the lock for itself and for writing the results file.
    /// </summary>
    private readonly List<MatchReport> _untold;
    private readonly CancellationTokenSource _end = new();
    private readonly string _folder;
    private readonly bool _isOpen;
    private readonly LogLimit _log;
    private readonly FileStream _lock;
    private readonly Task _serving;
    private volatile ServerPipe? _accounts;

    /// <summary>The account server finds it by the folder, so there can be one for each folder.</summary>
    public RoomHost(string folder, TimeProvider time, bool isOpen = false)
    {
        (_folder, _isOpen, _log) = (folder, isOpen, new LogLimit(time, atOnce: 1));
        // Kept open without sharing, so a second host in the same folder fails here, before it
        // touches the results. The open handle counts, not the file: one left by a crash doesn't
        // block the next start.
        _lock = new FileStream(Path.Combine(folder, "rooms-in-use"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        // One report without players rejects the whole list. If nothing usable is read, the host
        // starts with an empty one.
        _untold = SafeFile.Read(
            Path.Combine(folder, ResultsFile),
            static bytes => JsonSerializer.Deserialize<List<MatchReport>>(bytes, AccountFile.Form) is { } reports
                && reports.TrueForAll(static report => report is { Players: not null }) ? reports : null) ?? [];
        Rooms = new RoomServer(this, time, isOpen);
        // The account server can connect from here on.
        var pipe = ServerPipe.Create(folder);
        _serving = Task.Run(() => Serve(pipe));
    }

    public RoomServer Rooms { get; }

    /// <summary>Results that the accounts haven't confirmed yet. They are saved, and survive a restart of this server.</summary>
    internal IReadOnlyList<MatchReport> Untold
    {
        get
        {
            lock (_untold)
                return [.. _untold];
        }
    }

    public Task<bool> Pay(UniqueId userId, UniqueId battleId, int gold, string what) =>
        Ask(nameof(Pay), new RemoteRooms.Bill(userId, battleId, gold, what));

    public Task SpendFuel(UniqueId userId, UniqueId playDataId, UniqueId battleId) =>
        Ask(nameof(SpendFuel), new RemoteRooms.Start(userId, playDataId, battleId));

    public Task Fall(UniqueId userId, UniqueId battleId) => Ask(nameof(Fall), new RemoteRooms.Place(userId, battleId));

    /// <summary>Does nothing while this server stops: its battles have no result then, and the accounts refund them.</summary>
    public Task Leave(UniqueId userId, UniqueId battleId, UsedStock used) => _end.IsCancellationRequested
        ? Task.CompletedTask
        : Ask(nameof(Leave), new RemoteRooms.Farewell(userId, battleId, used));

    /// <summary>
    /// Saves first, then sends, and forgets only after the answer. If sending fails, the report
    /// stays in the list and the exception makes Room try again every ten seconds. Three attempts
    /// during one outage still give one entry and one write, because the battle is already known.
    /// </summary>
    public async Task Report(MatchReport report)
    {
        lock (_untold)
        {
            if (!_untold.Exists(known => known.BattleId == report.BattleId))
            {
                _untold.Add(report);
                SaveUntold();
            }
        }
        await Ask(nameof(Report), report);
        Forget(report.BattleId);
    }

    /// <summary>
    /// An end that can't be sent isn't kept here; with its next connection the account server asks
    /// for Running instead.
    /// </summary>
    public Task End(UniqueId? battleId) => Ask(nameof(End), battleId!);

    /// <summary>Called when the accounts have saved a battle's result.</summary>
    internal void Forget(UniqueId battleId)
    {
        lock (_untold)
        {
            // Report and the account server can both forget the same battle; the second call finds
            // nothing and leaves the file alone.
            if (_untold.RemoveAll(report => report.BattleId == battleId) > 0)
                SaveUntold();
        }
    }

    public void Dispose()
    {
        _end.Cancel();
        _serving.GetAwaiter().GetResult();
        if (Rooms.Count > 0)
            Log.Info($"Battles that end now without a result: {Rooms.Count}. Their players get their fuel back");
        // The rooms go before the lock, so that no other host takes the folder while battles still
        // run here.
        Rooms.Dispose();
        _lock.Dispose();
    }

    /// <summary>
    /// Writes the whole list, so the caller must hold the lock on _untold.
    /// </summary>
    private void SaveUntold() =>
        SafeFile.Write(Path.Combine(_folder, ResultsFile), JsonSerializer.SerializeToUtf8Bytes(_untold, AccountFile.Form), ownerOnly: true);

    /// <summary>
    /// Without a connection this throws at the call itself, not in the returned task, so callers
    /// need the call inside their try.
    /// </summary>
    private Task<bool> Ask(string question, object about) =>
        _accounts?.Ask<bool>(question, about) ?? throw new IOException("The account server isn't there");

    /// <summary>
    /// Cancellation ends the loop for good, while an IOException only leads to a new pipe. The
    /// first pipe comes from the constructor, so it exists before the constructor returns.
    /// </summary>
    private async Task Serve(NamedPipeServerStream pipe)
    {
        while (true)
        {
            try
            {
                using var line = await ServerPipe.Accept(pipe, Answer, _isOpen, _end.Token);
                _accounts = line;
                if (!line.IsWithinProcess)
                    Log.Info("The rooms are connected to the account server");
                await line.Ended.WaitAsync(_end.Token);
                if (!line.IsWithinProcess)
                    Log.Info($"The rooms lost the account server. Battles that go on: {Rooms.Count}");
            }
            catch (OperationCanceledException)
            {
                return;
            }
            catch (IOException e)
            {
                _log.Write(Log.Level.Warning, $"The account server can't be used: {e.Message}");
            }
            // Cleared before the next wait, so that calls from the rooms fail at once instead of
            // using the ended connection.
            _accounts = null;
            pipe = ServerPipe.Create(_folder);
        }
    }

    private async Task<object?> Answer(string question, JsonElement about)
    {
        switch (question)
        {
            case nameof(IRooms.Open):
                var wish = ServerPipe.Read<RemoteRooms.Wish>(about);
                return await Rooms.Open(wish.PlayDataId, wish.Seats, wish.People);
            case nameof(IRooms.SignIn):
                var proof = ServerPipe.Read<RemoteRooms.Proof>(about);
                Rooms.SignIn(proof.UserId, proof.Token);
                return true;
            case nameof(IRooms.GiveUp):
                var left = ServerPipe.Read<RemoteRooms.Place>(about);
                await Rooms.GiveUp(left.UserId, left.BattleId);
                return true;
            case nameof(RoomServer.Running):
                // A battle may end while this list is on its way; Begin in RemoteRooms sorts that
                // out.
                return Rooms.Running.Select(room => room.BattleId).ToList();
            case nameof(Untold):
                return Untold;
            case nameof(Forget):
                Forget(ServerPipe.Read<UniqueId>(about));
                return true;
            default:
                throw new InvalidDataException($"The rooms know no {question}");
        }
    }
}
