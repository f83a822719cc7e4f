using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Modes;
using Duskroll.Battle.View.Tanks;
using Duskroll.Data;
using Duskroll.Tests.Rooms;

namespace Duskroll.Benchmark.Twice;

/// <summary>A player who is away several times in a battle, for some seconds or most of a minute, mostly just when something happens, and
/// sometimes again while he returns.</summary>
internal sealed class AbsentPlayer
{
    /// <summary>Maximum steps to wait for an event.</summary>
    private const int Patience = 600;
    private const int LongestStay = 600;
    private const int LongestShortAbsence = 10 * RepeatedBattle.StepsPerSecond;

    /// <summary>The room removes the tank after a minute.</summary>
    private const int LongestAbsence = 55 * RepeatedBattle.StepsPerSecond;

    /// <summary>After the battle's end, the room is open for eight seconds.</summary>
    private const int LongestAbsenceAtEnd = 90;

    /// <summary>Steps until a returning player's game is back in the battle.</summary>
    private const int TimeToReturn = 60;

    /// <summary>Remaining seconds from which on the player is away only once more, possibly after the end.</summary>
    private const int SecondsOfEnd = 15;

    private readonly RoomMatch _match;
    private readonly Absence _absence;
    private readonly Random _random;

    /// <summary>Steps in which the player has to be there.</summary>
    private readonly IReadOnlyList<int> _appointments;
    private int _nextAbsence;
    private int _length;
    private int _lastAbsence = int.MaxValue;
    private int _returning = -1;
    private Event _awaited;
    private int _state;

    public AbsentPlayer(RoomMatch match, Absence absence, Random random, IReadOnlyList<int> appointments)
    {
        (_match, _absence, _random, _appointments) = (match, absence, random, appointments);
        Game = Join();
        PlanAbsence(0);
    }

    /// <summary>The event in the battle at which the player's connection is lost or his game is closed.</summary>
    private enum Event
    {
        None = 0,
        OwnDeathOrRespawn = 1,
        Kill = 2,
        FlagOrArea = 3,
        Return = 4,
        End = 5,
    }

    public RoomPlayer Game { get; private set; }

    /// <summary>Steps since the player's tank is there again.</summary>
    public int StepsPresent { get; private set; }

    /// <summary>When the player was away, and with which event that began.</summary>
    public List<string> Absences { get; } = [];

    private MatchSeat Seat => _match.Seats[0];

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
        var player = _match.Join(seat: 0);
        player.Do(static () => TankVisuals.Register(GameData.Current.Tanks, Host.Current.Get<Templates>()));
        return player;
    }

    private void PlanAbsence(int step)
    {
        _state = 0;
        _length = _random.Next(1, _random.Next(4) == 0 ? LongestAbsence : LongestShortAbsence);
        (_nextAbsence, _awaited) = _random.Next(5) == 0
            ? (step + _random.Next(1, TimeToReturn), Event.Return)
            : (step + TimeToReturn + _random.Next(LongestStay), (Event)_random.Next((int)Event.Return));
    }

    private bool IsFree(int step) =>
        !_appointments.Any(appointment => appointment >= step && appointment < step + _length + (2 * TimeToReturn));

    /// <summary>True with the awaited event, or when it doesn't come.</summary>
    private bool IsDue(int step)
    {
        using var _ = _match.Room.Host.Enter();
        var left = _match.Room.Host.Scenes.Find<GameStatus>()!.GameTime;
        if (left < SecondsOfEnd)
        {
            // A game that is started again after the end isn't let in.
            _awaited = Event.End;
            return _absence != Absence.Restart && step >= _lastAbsence;
        }
        _length = Math.Min(_length, (int)(left - 5) * RepeatedBattle.StepsPerSecond);
        _lastAbsence = step + _random.Next((SecondsOfEnd + 5) * RepeatedBattle.StepsPerSecond);
        if (_awaited is Event.None or Event.Return)
            return true;
        var (before, now) = (_state, ReadState());
        _state = now;
        return (before != 0 && now != before) || step > _nextAbsence + Patience;
    }

    /// <summary>Returns a number that changes with the awaited event; never 0.</summary>
    private int ReadState()
    {
        var clients = _match.Match.SpawnedOnServer.Values;
        var isAlive = clients.Any(client => client.Seat == Seat && client is { IsValid: true, TankController.IsAlive: true });
        return _awaited switch
        {
            Event.OwnDeathOrRespawn => isAlive ? 1 : 2,
            Event.Kill => 1 + clients.Sum(static client => client.UserProfile.Stats.Deaths),
            _ when Utils.FindTypeTag<CaptureTheFlagController>() is { FlagA: { } flagA, FlagB: { } flagB } =>
                1 + (int)flagA.State + (3 * (int)flagB.State),
            _ when _match.Match.ConquestController is { } area => 1 + (int)area.ScoringTeam,
            _ => 1,
        };
    }

    private void Leave(int step)
    {
        if (_absence == Absence.Restart)
            _match.Forget(Game);
        else
            _match.Match.Server!.Connections.FirstOrDefault(line => _match.Match.GetClient(line)?.Seat == Seat)?.Disconnect();
        if (_awaited == Event.End)
            _length = _random.Next(1, LongestAbsenceAtEnd);
        Absences.Add($"{_awaited} at {step / RepeatedBattle.StepsPerSecond} s for {_length / RepeatedBattle.StepsPerSecond} s");
        _returning = step + _length;
        _lastAbsence = int.MaxValue;
    }

    private void Return(int step)
    {
        if (_absence == Absence.Restart)
            Game = Join();
        else
            Game.Do(Game.Manager.Reconnect);
        PlanAbsence(step);
    }
}
