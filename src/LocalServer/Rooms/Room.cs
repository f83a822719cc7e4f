using System.Threading;
using System.Threading.Tasks;
using Duskroll.Battle.Net;
using Duskroll.Core;
using Duskroll.Core.Ids;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Rooms;

/// <summary>The server of one battle: a headless run of the game. Has to be stepped on one thread.</summary>
public sealed class Room : IMatchHost, IDisposable
{
    /// <summary>Maximum time that players wait for their result when the accounts can't be reached.</summary>
    private static readonly TimeSpan _maxResultDelay = TimeSpan.FromSeconds(3);

    private static readonly TimeSpan _retryInterval = TimeSpan.FromSeconds(10);

    /// <summary>Exponents for the upgrades of bots. The higher, the fewer they have, and the worse they fight: half of all upgrades, and a
    /// fifth.</summary>
    private const float HardestExponent = 1;
    private const float EasiestExponent = 4;

    private readonly Host _host;
    private readonly IRoomAccounts _accounts;
    private readonly UniqueId _playDataId;
    private readonly IReadOnlyList<MatchSeat> _seats;
    private readonly TaskCompletionSource<int> _opening = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private readonly HashSet<UniqueId> _awaited;

    /// <summary>The latest report to the account server for each player; it may still be running, or have failed.</summary>
    private readonly Dictionary<UniqueId, Task> _reports = [];

    /// <summary>Ammunition and cards used by players who left before the end.</summary>
    private readonly Dictionary<UniqueId, UsedStock> _used = [];
    private bool _isEmpty;
    private Task _report = Task.CompletedTask;
    private string? _reportFault;

    /// <summary>Other machines can only connect when there are <paramref name="openPorts"/>.</summary>
    public Room(
        UniqueId playDataId, IReadOnlyList<MatchSeat> seats, IReadOnlyList<UserProfile> people, IRoomAccounts accounts, TimeProvider time,
        ulong seed, RoomContent? content = null, PortRange? openPorts = null)
    {
        (_accounts, _playDataId, _seats) = (accounts, playDataId, seats);
        _awaited = [.. seats.Select(seat => seat.UserId)];
        _host = new Host(time, seed);
        using var _ = _host.Enter();
        InstalledContent.Open(_host);
        (content ?? new()).Open(_host);
        BattleScenes.Register(_host);
        SkipVisualScenes();
        var match = new MatchInfo(playDataId)
        {
            BattleId = BattleId,
            Config = MakeConfig(seats, GameData.Current.Plays.Get(playDataId)?.Mode),
        };
        var manager = App.NetworkManager;
        manager.Transport = () => new UdpTransport(time, openPorts);
        manager.SessionEnded += () => _isEmpty = true;
        manager.StartRoutine(manager.HostMatch(match, seats, this, people), _ => EndOpening(manager));
    }

    public UniqueId BattleId { get; } = UniqueId.Generate();

    /// <summary>The port that players connect to. Completes when they can.</summary>
    public Task<int> Port => _opening.Task;

    /// <summary>True once a player has joined.</summary>
    public bool IsJoined { get; private set; }

    /// <summary>True when everybody has left, and the accounts have the result.</summary>
    public bool IsOver => _isEmpty && _report.IsCompleted;

    [Unused]
    public Host Host => _host;

    /// <summary>Bots come at once. On average their tanks have as many upgrades as those of the players, but at most half of all: so a
    /// player with a new tank isn't the weakest, and one with a complete tank notices it. Disconnected players can rejoin for a
    /// minute.</summary>
    private static MatchInfo.MatchConfig MakeConfig(IReadOnlyList<MatchSeat> seats, ModeData? mode) => new()
    {
        BotsUpgradesExpMax = HardestExponent + EasiestExponent,
        BotsUpgradesExpMin = ChooseExponent(seats, mode),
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

    private static float ChooseExponent(IReadOnlyList<MatchSeat> seats, ModeData? mode)
    {
        var upgrades = seats.Select(static seat => MeasureUpgrades(seat.Account)).DefaultIfEmpty(1).Average();
        var exponent = Math.Clamp((1 / upgrades) - 1, HardestExponent, EasiestExponent);
        // In a clash, bots also fight for the other legion.
        return seats is [{ Account: var alone }] && mode is { Tournament: null, ClanWarSyncBattle: false }
            && GameData.Current.Tanks.Get(alone.activeTankId) is { } tank
            ? Math.Max(exponent, NewcomerHelp.LeastExponent(alone, tank.Tier))
            : exponent;
    }

    /// <summary>Share of all upgrades that the player's active tank has, from 0 to 1.</summary>
    private static float MeasureUpgrades(UserProfile account)
    {
        if (GameData.Current.Tanks.Get(account.activeTankId)?.CreateItem() is not { } tank)
            return 0;
        tank.PartsUpgrades.SetFromInfo(
            (account.duroz?.Find(record => record.tankId == account.activeTankId)?.partsLevels ?? new()).ToInfo());
        return tank.PartsUpgrades.Sum(static part => (float)part.Level) / tank.PartsUpgrades.Sum(
            part => tank.PartsUpgrades.GetMaxLevel(part.Name));
    }

    /// <summary>Called when the player has signed in again: his game identifies itself with this token from now on.</summary>
    public void SignIn(UniqueId userId, string token)
    {
        foreach (var seat in _seats.Where(seat => seat.UserId == userId))
            seat.AccessToken = token;
    }

    /// <summary>Removes a player for good. Completes when the accounts know what he used here.</summary>
    public Task GiveUp(UniqueId userId)
    {
        var told = new TaskCompletionSource<Task>(TaskCreationOptions.RunContinuationsAsynchronously);
        _host.Post(() =>
        {
            _isEmpty |= _awaited.Remove(userId) && _awaited.Count == 0;
            foreach (var seat in _seats.Where(seat => seat.UserId == userId))
                App.NetworkManager.GiveUp(seat);
            // The accounts may have been down when he left.
            if (_reports.GetValueOrDefault(userId) is { IsFaulted: true })
                ReportUsed(userId);
            told.SetResult(_reports.GetValueOrDefault(userId, Task.CompletedTask));
        });
        return told.Task.Unwrap();
    }

    public void Step() => _host.Step();

    public void Dispose()
    {
        // First, because the opening would fail when its host is gone.
        _opening.TrySetCanceled();
        _host.Dispose();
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
            RemoteFault.Write($"Payment for {what} in battle {BattleId} failed", e);
        }
        _host.Post(() => answer(paid));
    });

    void IMatchHost.ReportJoined(MatchSeat seat)
    {
        IsJoined = true;
        // From now on the match ends by its own rules.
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
            RemoteFault.Write($"Taking the fuel for battle {BattleId} failed", e);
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
            Log.Warning($"Reporting that {seat.PublicId} is out of battle {BattleId} failed: {e.Message}");
        }
    });

    void IMatchHost.ReportLeft(MatchSeat seat, UsedStock used)
    {
        _used[seat.UserId] = used;
        ReportUsed(seat.UserId);
    }

    private void ReportUsed(UniqueId userId)
    {
        var used = _used[userId];
        _reports[userId] = Task.Run(async () =>
        {
            try
            {
                await _accounts.Leave(userId, BattleId, used);
            }
            catch (Exception e)
            {
                RemoteFault.Write($"Reporting what a player used in battle {BattleId} failed", e);
                throw;
            }
        });
        // Marks the exception as handled: if this fails, the battle's report contains the same.
        _reports[userId].ContinueWith(static told => told.Exception, TaskContinuationOptions.OnlyOnFaulted);
    }

    void IMatchHost.ReportResult(MatchReport report, Action kept)
    {
        report = report with { Ended = _host.Clock.UtcNow };
        var first = TryReport(report);
        foreach (var seat in _seats)
            _reports[seat.UserId] = first;
        _report = KeepReporting(report, first);
        Task.WhenAny(first, Task.Delay(_maxResultDelay, _host.Clock.Source)).ContinueWith(_ => _host.Post(kept), TaskScheduler.Default);
    }

    private async Task KeepReporting(MatchReport report, Task<bool> first)
    {
        var isKept = await first;
        while (!isKept)
        {
            await Task.Delay(_retryInterval, _host.Clock.Source);
            isKept = await TryReport(report);
        }
    }

    private async Task<bool> TryReport(MatchReport report)
    {
        try
        {
            // On another thread, because the match goes on.
            await Task.Run(() => _accounts.Report(report));
            return true;
        }
        catch (Exception e)
        {
            // The accounts may be away for hours.
            if (e.Message != _reportFault)
                Log.Warning($"Reporting the result of battle {report.BattleId} failed, and is repeated until it is saved: {e.Message}");
            _reportFault = e.Message;
            return false;
        }
    }

    private void EndOpening(TankNetworkManager manager)
    {
        if (manager.Server != null)
            _opening.TrySetResult(manager.Port);
        else
            _opening.TrySetException(new InvalidOperationException("The room could not be opened; the log tells why"));
        _isEmpty = manager.Server == null;
    }

    /// <summary>Leaves out scenes that are only seen, because nobody watches on a server.</summary>
    private void SkipVisualScenes()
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
