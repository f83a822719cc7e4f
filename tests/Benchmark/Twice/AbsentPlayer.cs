using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Modes;
using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Tanks;
using Duskroll.Data;
using Duskroll.Tests.Rooms;

namespace Duskroll.Benchmark.Twice;

/// <summary>A player who is away for some seconds several times in a battle, mostly just when something happens.</summary>
internal sealed class AbsentPlayer
{
    /// <summary>Maximum steps to wait for an event.</summary>
    private const int Patience = 600;
    private const int LongestAbsence = 300;
    private const int LongestAbsenceAtEnd = 90;
    private const int LongestStay = 600;

    /// <summary>Remaining seconds from which on the player is away only once more, possibly after the end.</summary>
    private const int SecondsOfEnd = 15;

    /// <summary>Steps until a game that was started again is in the battle.</summary>
    private const int TimeToReturn = 60;

    private readonly RoomMatch _match;
    private readonly int _seat;
    private readonly Absence _absence;
    private readonly Random _random;

    /// <summary>Steps in which the player has to be there.</summary>
    private readonly IReadOnlyList<int> _appointments;
    private int _nextAbsence;
    private int _returning = -1;
    private int _lastAbsence = int.MaxValue;
    private Event _awaited;
    private int _before;

    public AbsentPlayer(RoomMatch match, int seat, Absence absence, Random random, IReadOnlyList<int> appointments)
    {
        (_match, _seat, _absence, _random, _appointments) = (match, seat, absence, random, appointments);
        Game = Join();
        PlanAbsence(0);
    }

    /// <summary>What the player's connection is lost with.</summary>
    private enum Event
    {
        None = 0,
        OwnDeathOrRespawn = 1,
        Kill = 2,
        FlagOrArea = 3,
        End = 4,
    }

    public RoomPlayer Game { get; private set; }

    /// <summary>Steps since the player's tank was there again.</summary>
    public int StepsPresent { get; private set; }

    /// <summary>When the player was away, and with which event that began.</summary>
    public List<string> Absences { get; } = [];

    /// <summary>Called before each step of the battle.</summary>
    public void Step(int step)
    {
        StepsPresent = step < _returning || Game.Tank == null ? 0 : StepsPresent + 1;
        if (step == _returning)
            Return(step);
        else if (_absence != Absence.None && _returning < step && step >= _nextAbsence && IsFree(step) && IsDue(step))
            Leave(step);
    }

    private RoomPlayer Join()
    {
        var player = _match.Join(_seat);
        player.Do(static () => TankVisuals.Register(GameData.Current.Tanks, Host.Current.Get<Templates>()));
        return player;
    }

    private void PlanAbsence(int step)
    {
        (_nextAbsence, _awaited) = (step + _random.Next(LongestStay), (Event)_random.Next((int)Event.End));
        _before = 0;
    }

    private bool IsFree(int step) =>
        !_appointments.Any(appointment => appointment >= step && appointment < step + LongestAbsence + TimeToReturn);

    /// <summary>True with the awaited event, or when it doesn't come.</summary>
    private bool IsDue(int step)
    {
        using var _ = _match.Room.Host.Enter();
        var match = _match.Match;
        var status = _match.Room.Host.Scenes.Find<GameStatus>()!;
        if (status.GameTime < SecondsOfEnd)
        {
            // A game that is started again after the end isn't let in.
            _awaited = Event.End;
            return _absence != Absence.Restart && step >= _lastAbsence;
        }
        _lastAbsence = step + _random.Next((SecondsOfEnd + 5) * 30);
        var now = _awaited switch
        {
            Event.OwnDeathOrRespawn => match.SpawnedOnServer.Values.Any(
                client => client.Seat == _match.Seats[_seat] && client is { IsValid: true, TankController.IsAlive: true }) ? 1 : 2,
            Event.Kill => 1 + match.SpawnedOnServer.Values.Sum(static client => client.UserProfile.Stats.Deaths),
            Event.FlagOrArea when Utils.FindTypeTag<CaptureTheFlagController>() is { FlagA: { } flagA, FlagB: { } flagB } =>
                1 + (int)flagA.State + (3 * (int)flagB.State),
            Event.FlagOrArea when match.ConquestController is { } area => 1 + (int)area.ScoringTeam,
            _ => -step,
        };
        var hasHappened = _before != 0 && now != _before;
        _before = now;
        return hasHappened || step > _nextAbsence + Patience;
    }

    private void Leave(int step)
    {
        if (Game.Tank == null)
            return;
        if (_absence == Absence.Restart)
            _match.Forget(Game);
        else
            _match.Match.Server!.Connections.First(line => _match.Match.GetClient(line)?.Seat == _match.Seats[_seat]).Disconnect();
        Absences.Add($"{_awaited} at {step / 30} s");
        _returning = step + _random.Next(1, _awaited == Event.End ? LongestAbsenceAtEnd : LongestAbsence);
        _lastAbsence = int.MaxValue;
    }

    private void Return(int step)
    {
        StepsPresent = 0;
        if (_absence == Absence.Restart)
            Game = Join();
        else
            Game.Do(Game.Manager.Reconnect);
        PlanAbsence(step);
    }
}
