using System.Collections.Concurrent;
using System.Text.Json;
using System.Threading;
using System.Threading.Tasks;
using Duskroll.Battle.Net;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Rooms;

/// <summary>The rooms of a server on its own, as the accounts see them: battles go on there when the accounts are stopped. As long as
/// it isn't there it is looked for.</summary>
public sealed class RemoteRooms : IRooms
{
    private static readonly TimeSpan _pause = TimeSpan.FromSeconds(1);

    /// <summary>The first players are let in later at most, when many battles ended while nobody kept accounts.</summary>
    private static readonly TimeSpan _longestStart = TimeSpan.FromSeconds(10);

    private readonly IRoomAccounts _accounts;
    private readonly string _folder;
    private readonly bool _isOpen;
    private readonly LogLimit _log = new(TimeProvider.System, atOnce: 1);
    private readonly CancellationTokenSource _end = new();
    private readonly TaskCompletionSource _start = new();
    private readonly Task _keeping;
    private volatile ServerLine? _line;

    /// <summary>The running battles of the server that is there now. False marks one whose end was heard before its beginning.</summary>
    private volatile ConcurrentDictionary<UniqueId, bool> _fought = [];

    /// <summary>Returns when the accounts have all results that waited for them: whoever signs in finds what his battle brought.</summary>
    public RemoteRooms(IRoomAccounts accounts, string folder, bool isOpen = false)
    {
        (_accounts, _folder, _isOpen) = (accounts, folder, isOpen);
        _keeping = Task.Run(Keep);
        _start.Task.Wait(_longestStart);
    }

    public bool IsThere => _line != null;

    public async Task<RoomAddress> Open(UniqueId playDataId, IReadOnlyList<MatchSeat> seats, IReadOnlyList<UserProfile> people)
    {
        var line = _line ?? throw new IOException("The rooms' server isn't there");
        var fought = _fought;
        var room = await line.Ask<RoomAddress>(nameof(Open), new Wish(playDataId, seats, people));
        Begin(fought, room.BattleId);
        return room;
    }

    public void SignIn(UniqueId userId, string token) => Tell(nameof(SignIn), new Proof(userId, token));

    /// <summary>Where that server isn't there, no other battle can be had either.</summary>
    public Task GiveUp(UniqueId userId, UniqueId battleId) =>
        _line?.Ask<bool>(nameof(GiveUp), new Place(userId, battleId)) ?? Task.CompletedTask;

    /// <summary>As long as that server isn't there, nobody knows.</summary>
    public bool IsFought(UniqueId battleId) => _line == null || _fought.GetValueOrDefault(battleId);

    public void Dispose()
    {
        _end.Cancel();
        _keeping.GetAwaiter().GetResult();
    }

    private void Tell(string what, object about) => _line?.Ask<bool>(what, about).ContinueWith(
        static told => Log.Warning($"The rooms don't hear of a player: {told.Exception!.InnerException!.Message}"),
        TaskContinuationOptions.OnlyOnFaulted);

    private static void Begin(ConcurrentDictionary<UniqueId, bool> fought, UniqueId battle)
    {
        if (!fought.TryAdd(battle, true))
            fought.TryRemove(battle, out _);
    }

    private async Task Keep()
    {
        while (!_end.IsCancellationRequested)
        {
            try
            {
                var fought = _fought = [];
                using var line = await ServerLine.Connect(_folder, Answer, _isOpen, _end.Token);
                foreach (var report in await line.Ask<List<MatchReport>>(nameof(RoomHost.Untold)).WaitAsync(_end.Token))
                    await Take(report, line);
                foreach (var battle in await line.Ask<List<UniqueId>>(nameof(RoomServer.Running)).WaitAsync(_end.Token))
                    Begin(fought, battle);
                _line = line;
                _start.TrySetResult();
                await _accounts.End(null);
                await line.Ended.WaitAsync(_end.Token);
                Log.Info("The rooms' server has gone");
            }
            catch (Exception e)
            {
                if (e is not (TimeoutException or OperationCanceledException))
                    _log.Write(Log.Level.Warning, $"The rooms' server can't be used: {e.Message}");
            }
            _line = null;
            _start.TrySetResult();
            await Task.WhenAny(Task.Delay(_pause, _end.Token));
        }
    }

    private async Task Take(MatchReport report, ServerLine line)
    {
        try
        {
            await _accounts.Report(report);
            await line.Ask<bool>(nameof(RoomHost.Forget), report.BattleId);
        }
        catch (Exception e)
        {
            // It comes again with the next connection; the others don't wait for that.
            Log.Error($"The result of battle {report.BattleId} can't be kept", e);
        }
    }

    private async Task<object?> Answer(string question, JsonElement about)
    {
        switch (question)
        {
            case nameof(IRoomAccounts.Pay):
                var bill = ServerLine.Read<Bill>(about);
                return await _accounts.Pay(bill.UserId, bill.BattleId, bill.Gold, bill.What);
            case nameof(IRoomAccounts.SpendFuel):
                var start = ServerLine.Read<Start>(about);
                await _accounts.SpendFuel(start.UserId, start.PlayDataId, start.BattleId);
                return true;
            case nameof(IRoomAccounts.Fall):
                var place = ServerLine.Read<Place>(about);
                await _accounts.Fall(place.UserId, place.BattleId);
                return true;
            case nameof(IRoomAccounts.Leave):
                var end = ServerLine.Read<Farewell>(about);
                await _accounts.Leave(end.UserId, end.BattleId, end.Used);
                return true;
            case nameof(IRoomAccounts.Report):
                await _accounts.Report(ServerLine.Read<MatchReport>(about));
                return true;
            case nameof(IRoomAccounts.End):
                var ended = ServerLine.Read<UniqueId>(about);
                if (!_fought.TryRemove(ended, out _))
                    _fought[ended] = false;
                await _accounts.End(ended);
                return true;
            default:
                throw new InvalidDataException($"The accounts know no {question}");
        }
    }

    internal sealed record Wish(UniqueId PlayDataId, IReadOnlyList<MatchSeat> Seats, IReadOnlyList<UserProfile> People);

    internal sealed record Place(UniqueId UserId, UniqueId BattleId);

    internal sealed record Proof(UniqueId UserId, string Token);

    internal sealed record Bill(UniqueId UserId, UniqueId BattleId, int Gold, string What);

    internal sealed record Farewell(UniqueId UserId, UniqueId BattleId, UsedStock Used);

    internal sealed record Start(UniqueId UserId, UniqueId PlayDataId, UniqueId BattleId);
}
