using System.Threading;
using System.Threading.Tasks;
using Duskroll.Battle.Net;
using Duskroll.Core;
using Duskroll.Core.Ids;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Rooms;

/// <summary>One battle with its authority: a run of the game without a window, which whoever has it steps, on one thread.</summary>
public sealed class Room : IMatchHost, IDisposable
{
    /// <summary>The players see their result so late at most, even when the accounts can't be reached.</summary>
    private static readonly TimeSpan _longestReport = TimeSpan.FromSeconds(3);

    private static readonly TimeSpan _reportAgain = TimeSpan.FromSeconds(10);

    /// <summary>The higher, the fewer upgrades bots have, and the worse they fight: half of all upgrades, and a fifth.</summary>
    private const float HardestExponent = 1;
    private const float EasiestExponent = 4;

    private readonly Host _host;
    private readonly IRoomAccounts _accounts;
    private readonly UniqueId _playDataId;
    private readonly IReadOnlyList<MatchSeat> _seats;
    private readonly TaskCompletionSource<int> _opening = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private readonly HashSet<UniqueId> _awaited;

    /// <summary>What the accounts are being told of each player.</summary>
    private readonly Dictionary<UniqueId, Task> _told = [];

    /// <summary>What those had used who left before the end.</summary>
    private readonly Dictionary<UniqueId, UsedStock> _used = [];
    private bool _isEmpty;
    private Task _report = Task.CompletedTask;

    /// <summary>From other machines players come only into an open one.</summary>
    public Room(
        UniqueId playDataId, IReadOnlyList<MatchSeat> seats, IReadOnlyList<UserProfile> people, IRoomAccounts accounts, TimeProvider time,
        ulong seed, RoomContent? content = null, bool isOpen = false)
    {
        (_accounts, _playDataId, _seats) = (accounts, playDataId, seats);
        _awaited = [.. seats.Select(seat => seat.UserId)];
        _host = new Host(time, seed);
        using var _ = _host.Enter();
        InstalledContent.Open(_host);
        (content ?? new()).Open(_host);
        BattleScenes.Register(_host);
        LeaveOutWhatIsOnlySeen();
        var match = new MatchInfo(playDataId)
        {
            BattleId = BattleId,
            Config = MakeConfig(seats.Select(static seat => MeasureUpgrades(seat.Account)).DefaultIfEmpty(1).Average()),
        };
        var manager = App.NetworkManager;
        manager.Transport = () => new UdpTransport(time, isOpen);
        manager.SessionEnded += () => _isEmpty = true;
        manager.StartRoutine(manager.HostMatch(match, seats, this, people), _ => EndOpening(manager));
    }

    public UniqueId BattleId { get; } = UniqueId.Generate();

    /// <summary>The port that players connect to, once they can.</summary>
    public Task<int> Port => _opening.Task;

    /// <summary>Everybody has left, and the accounts know how it ended.</summary>
    public bool IsOver => _isEmpty && _report.IsCompleted;

    [Unused]
    public Host Host => _host;

    /// <summary>Bots come at once, and play as well as the tanks are good. On average their tanks have as many upgrades as the players'
    /// own, but at most half of all: so who has just bought one isn't the weakest, and who has finished it is felt. Who vanishes has a
    /// minute to come back.</summary>
    private static MatchInfo.MatchConfig MakeConfig(float upgrades) => new()
    {
        BotsUpgradesExpMax = HardestExponent + EasiestExponent,
        BotsUpgradesExpMin = Math.Clamp((1 / upgrades) - 1, HardestExponent, EasiestExponent),
        BotsSkillChance = 0.5f,
        BotsDecalChance = 0.3f,
        BotsPatternChance = 0.3f,
        EnhancedBotsChance = 0.5f,
        BotsNpcNameChance = 0.2f,
        BotsAmmoChance = 0.3f,
        BotsAmmoMaxAmount = 5,
        ReconnectionEnabled = true,
        ReconnectionTimeout = 60,
    };

    /// <summary>How much of what there is to upgrade the player has in the tank that he comes with.</summary>
    private static float MeasureUpgrades(UserProfile account)
    {
        if (GameData.Current.Tanks.Get(account.activeTankId)?.CreateItem() is not { } tank)
            return 0;
        tank.PartsUpgrades.SetFromInfo(
            (account.duroz?.Find(record => record.tankId == account.activeTankId)?.partsLevels ?? new()).ToInfo());
        return tank.PartsUpgrades.Sum(static part => (float)part.Level) / tank.PartsUpgrades.Sum(
            part => tank.PartsUpgrades.GetMaxLevel(part.Name));
    }

    /// <summary>The player's game proves itself with this token from now on.</summary>
    public void SignIn(UniqueId userId, string token)
    {
        foreach (var seat in _seats.Where(seat => seat.UserId == userId))
            seat.AccessToken = token;
    }

    /// <summary>The player looks for another battle. When it is done the accounts know what he used in this one.</summary>
    public Task GiveUp(UniqueId userId)
    {
        var told = new TaskCompletionSource<Task>(TaskCreationOptions.RunContinuationsAsynchronously);
        _host.Post(() =>
        {
            _isEmpty |= _awaited.Remove(userId) && _awaited.Count == 0;
            foreach (var seat in _seats.Where(seat => seat.UserId == userId))
                App.NetworkManager.GiveUp(seat);
            // The accounts may have been away when he left.
            if (_told.GetValueOrDefault(userId) is { IsFaulted: true })
                TellUsed(userId);
            told.SetResult(_told.GetValueOrDefault(userId, Task.CompletedTask));
        });
        return told.Task.Unwrap();
    }

    public void Step() => _host.Step();

    public void Dispose()
    {
        _host.Dispose();
        _opening.TrySetCanceled();
    }

    void IMatchHost.ChargeGold(MatchSeat seat, int gold, string what, Action<bool> answer) => Task.Run(async () =>
    {
        var paid = false;
        try
        {
            paid = await _accounts.Pay(seat.UserId, BattleId, gold, what);
        }
        catch (Exception e)
        {
            LogFault($"Payment for {what} in battle {BattleId} failed", e);
        }
        _host.Post(() => answer(paid));
    });

    void IMatchHost.ReportJoined(MatchSeat seat)
    {
        // It ends as battles do from now on.
        _awaited.Clear();
        Task.Run(() => SpendFuel(seat));
    }

    private async Task SpendFuel(MatchSeat seat)
    {
        try
        {
            await _accounts.SpendFuel(seat.UserId, _playDataId, BattleId);
        }
        catch (Exception e)
        {
            LogFault($"Taking the fuel for battle {BattleId} failed", e);
        }
    }

    void IMatchHost.ReportEliminated(MatchSeat seat) => Task.Run(async () =>
    {
        try
        {
            await _accounts.Fall(seat.UserId, BattleId);
        }
        catch (Exception e)
        {
            Log.Warning($"The accounts don't hear that a player is out: {e.Message}");
        }
    });

    void IMatchHost.ReportLeft(MatchSeat seat, UsedStock used)
    {
        _used[seat.UserId] = used;
        TellUsed(seat.UserId);
    }

    private void TellUsed(UniqueId userId)
    {
        var used = _used[userId];
        _told[userId] = Task.Run(async () =>
        {
            try
            {
                await _accounts.Leave(userId, BattleId, used);
            }
            catch (Exception e)
            {
                LogFault($"What a player used in battle {BattleId} is told at its end", e);
                throw;
            }
        });
        // Whether it failed may never be asked: the battle's report tells it again.
        _told[userId].ContinueWith(static told => told.Exception, TaskContinuationOptions.OnlyOnFaulted);
    }

    void IMatchHost.ReportResult(MatchReport report, Action kept)
    {
        report = report with { Ended = _host.Clock.UtcNow };
        var first = TryReport(report);
        foreach (var seat in _seats)
            _told[seat.UserId] = first;
        _report = KeepReporting(report, first);
        Task.WhenAny(first, Task.Delay(_longestReport, _host.Clock.Source)).ContinueWith(_ => _host.Post(kept), TaskScheduler.Default);
    }

    private async Task KeepReporting(MatchReport report, Task<bool> first)
    {
        var isKept = await first;
        while (!isKept)
        {
            await Task.Delay(_reportAgain, _host.Clock.Source);
            isKept = await TryReport(report);
        }
    }

    private async Task<bool> TryReport(MatchReport report)
    {
        try
        {
            // Away from the match's thread, which goes on.
            await Task.Run(() => _accounts.Report(report));
            return true;
        }
        catch (Exception e)
        {
            Log.Warning($"The accounts don't take the result of battle {report.BattleId} yet: {e.Message}");
            return false;
        }
    }

    /// <summary>An account server that was stopped is no error.</summary>
    private static void LogFault(string what, Exception e)
    {
        if (e is IOException)
            Log.Warning($"{what}: {e.Message}");
        else
            Log.Error(what, e);
    }

    private void EndOpening(TankNetworkManager manager)
    {
        if (manager.Server != null)
            _opening.TrySetResult(manager.Port);
        else
            _opening.TrySetException(new InvalidOperationException("The room could not be opened; the log tells why"));
        _isEmpty = manager.Server == null;
    }

    /// <summary>Nobody looks at a room server's battle.</summary>
    private void LeaveOutWhatIsOnlySeen()
    {
        foreach (var map in GameData.Current.Maps)
        {
            foreach (var scene in new[] { map.HudScene, map.BaseScene })
            {
                if (scene?.Guid is { } name && !_host.Scenes.Knows(name))
                    _host.Scenes.Register(name, static _ => { });
            }
        }
    }
}
