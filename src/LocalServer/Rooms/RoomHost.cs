using System.Collections.Concurrent;
using System.Text.Json;
using System.Threading;
using System.Threading.Tasks;
using Duskroll.Battle.Net;

namespace Duskroll.LocalServer.Rooms;

/// Has the battles of an account server fought that may be stopped and started again meanwhile. What it has to know then
/// waits for it.
public sealed class RoomHost : IRoomAccounts, IDisposable
{
    private readonly ConcurrentDictionary<UniqueId, MatchReport> _reports = [];
    private readonly CancellationTokenSource _end = new();
    private readonly string _folder;
    private readonly FileStream _lock;
    private readonly Task _serving;
    private volatile ServerLine? _accounts;

    /// The accounts find it by the folder, so there is one for each.
    public RoomHost(string folder, TimeProvider time)
    {
        _folder = folder;
        _lock = new FileStream(Path.Combine(folder, "rooms-in-use"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        Rooms = new RoomServer(this, time);
        _serving = Task.Run(Serve);
    }

    public RoomServer Rooms { get; }

    /// Results that the accounts haven't taken yet, or whose taking was not heard of.
    internal ICollection<MatchReport> Untold => _reports.Values;

    public Task<bool> Pay(UniqueId userId, int gold, string what) => Ask(nameof(Pay), new RemoteRooms.Bill(userId, gold, what));

    public Task SpendFuel(UniqueId userId, UniqueId playDataId) => Ask(nameof(SpendFuel), new RemoteRooms.Start(userId, playDataId));

    public async Task Report(MatchReport report)
    {
        _reports[report.BattleId] = report;
        await Ask(nameof(Report), report);
        _reports.TryRemove(report.BattleId, out _);
    }

    public void Dispose()
    {
        _end.Cancel();
        _accounts?.Dispose();
        _serving.GetAwaiter().GetResult();
        Rooms.Dispose();
        _lock.Dispose();
    }

    private Task<bool> Ask(string question, object about) => _accounts?.Ask<bool>(question, about) ?? throw new IOException("The account server isn't there");

    private async Task Serve()
    {
        while (!_end.IsCancellationRequested)
        {
            try
            {
                using var line = await ServerLine.Await(_folder, Answer, _end.Token);
                _accounts = line;
                Log.Info("The account server is there");
                await line.Ended;
                Log.Info($"The account server has gone; {Rooms.Count} battles go on");
            }
            catch (OperationCanceledException)
            {
                // This server ends.
            }
            _accounts = null;
        }
    }

    private async Task<object?> Answer(string question, JsonElement about)
    {
        switch (question)
        {
            case nameof(IRooms.Open):
                var wish = ServerLine.Read<RemoteRooms.Wish>(about);
                return await Rooms.Open(wish.PlayDataId, wish.Seats);
            case nameof(IRooms.SignIn):
                var proof = ServerLine.Read<RemoteRooms.Proof>(about);
                Rooms.SignIn(proof.UserId, proof.Token);
                return true;
            case nameof(Untold):
                return Untold;
            default:
                throw new InvalidDataException($"The rooms know no {question}");
        }
    }
}
