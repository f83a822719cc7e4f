using Duskroll.Battle.Net.Messages;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Sim;

/// <summary>Client-side prediction: keeps the inputs that the server hasn't acknowledged, with the state after each, to replay them after a
/// misprediction.</summary>
internal sealed class Prediction
{
    /// <summary>Tolerance between the predicted and the received state, in metres and degrees.</summary>
    private const float DistanceAllowed = 0.1f;
    private const float AngleAllowed = 1;

    /// <summary>Growth of <see cref="Latency"/> per acknowledgement. Slow, since the server is behind for a while after a gap in the
    /// connection.</summary>
    private const float LatencyGrowth = 0.03f;

    private readonly List<Command> _commands = new(30);
    private readonly NetworkMessageList<UserInput> _batch = new();
    private float? _latency;
    private int _sent;
    private float _sendElapsedTime;

    /// <summary>Number of unacknowledged inputs.</summary>
    public int Count => _commands.Count;

    /// <summary>Number of inputs that are unacknowledged in any case, because of the connection's latency. 0 while unknown.</summary>
    public float Latency => _latency ?? 0;

    /// <summary>Seconds for which the server has acknowledged none of them.</summary>
    public float TimeWithoutAnswer { get; private set; }

    public void Add(in UserInput input, in UserState state, bool hasFired) => _commands.Add(new Command(input, state, hasFired));

    /// <summary>Called in each physics step; sends the collected inputs once per interval. At most <paramref name="limit"/> are sent and
    /// unacknowledged; further ones follow later.</summary>
    public void Send(float interval, int limit, NetworkConnection? authority)
    {
        TimeWithoutAnswer = Count > 0 ? TimeWithoutAnswer + Clock.PhysicsDelta : 0;
        _sendElapsedTime += Clock.PhysicsDelta;
        // Half a step of tolerance: the interval is a whole number of steps, but their sum isn't exact.
        if (_sendElapsedTime < interval - (Clock.PhysicsDelta / 2))
            return;
        _sendElapsedTime = 0;
        for (; _sent < Math.Min(Count, limit) && _batch.Count < NetworkMessageList<UserInput>.MaxBuffer; _sent++)
            _batch.Add(_commands[_sent].Input);
        authority?.Send(BattleMessages.UserInputs, _batch);
        _batch.Clear();
    }

    /// <summary>Removes the inputs up to the received state's tick. Returns false after a misprediction, with its distance in metres: then
    /// the caller must <see cref="Replay"/> the others from the received state. Latency is only measured while the tank
    /// <paramref name="isDriving"/>: a destroyed one adds no inputs.</summary>
    public bool Acknowledge(in UserState received, bool isDriving, out float distance)
    {
        distance = 0;
        var index = IndexOf(received.Tick);
        if (index < 0)
            return true;
        TimeWithoutAnswer = 0;
        var predicted = _commands[index].State;
        _commands.RemoveRange(0, index + 1);
        _sent = Math.Max(_sent - (index + 1), 0);
        if (isDriving)
            _latency = MathF.Min((_latency + LatencyGrowth) ?? Count, Count);
        distance = Vector3.Distance(predicted.Position, received.Position);
        // Signed on purpose: only a rotation beyond the predicted one counts.
        return distance <= DistanceAllowed
            && Maths.DeltaAngle(predicted.Rotation, received.Rotation) <= AngleAllowed
            && Maths.DeltaAngle(predicted.TurretTargetRotation, received.TurretTargetRotation) <= AngleAllowed;
    }

    /// <summary>Applies the unacknowledged inputs again and stores the new states.</summary>
    public void Replay(Func<UserInput, UserState> apply)
    {
        for (var i = 0; i < _commands.Count; i++)
            _commands[i] = _commands[i] with { State = apply(_commands[i].Input) };
    }

    /// <summary>Number of shots after a tick, which the authority's state doesn't include yet.</summary>
    public int CountShotsAfter(int tick)
    {
        var count = 0;
        foreach (var command in _commands)
            count += command.HasFired && command.Input.Tick > tick ? 1 : 0;
        return count;
    }

    /// <summary>Forgets the inputs of an earlier life. The connection is still the same, and so is its latency.</summary>
    public void Clear()
    {
        _commands.Clear();
        _sent = 0;
    }

    private int IndexOf(int tick)
    {
        for (var i = 0; i < _commands.Count; i++)
        {
            if (_commands[i].Input.Tick == tick)
                return i;
        }
        return -1;
    }

    private readonly record struct Command(UserInput Input, UserState State, bool HasFired);
}
