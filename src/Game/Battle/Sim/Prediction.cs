using Duskroll.Battle.Net.Messages;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Sim;

/// <summary>The player's own tank obeys at once. This keeps the inputs that were applied here and not confirmed yet, with the state after
/// each, and finds out when the authority came to another result.</summary>
internal sealed class Prediction
{
    /// <summary>How far the authority's state may be from the predicted one, in metres and in degrees.</summary>
    private const float DistanceAllowed = 0.1f;
    private const float AngleAllowed = 1;

    private readonly List<Command> _commands = new(30);
    private readonly NetworkMessageList<UserInput> _unsent = new();
    private float _sendElapsedTime;

    public void Add(in UserInput input, in UserState state, bool hasFired)
    {
        _commands.Add(new Command(input, state, hasFired));
        _unsent.Add(input);
    }

    /// <summary>One physics step; what is due goes to the authority.</summary>
    public void Send(float interval, NetworkConnection? authority)
    {
        _sendElapsedTime += Clock.PhysicsDelta;
        if (_sendElapsedTime <= interval)
            return;
        _sendElapsedTime = 0;
        authority?.Send(BattleMessages.UserInputs, _unsent);
        _unsent.Clear();
    }

    /// <summary>Forgets what the authority has answered. False if it came to another result, with the metres in between: then what is left
    /// has to be run once more from there.</summary>
    public bool Confirm(in UserState received, out float distance)
    {
        distance = 0;
        var index = IndexOf(received.Tick);
        if (index < 0)
            return true;
        var predicted = _commands[index].State;
        _commands.RemoveRange(0, index + 1);
        distance = Vector3.Distance(predicted.Position, received.Position);
        // Signed on purpose: only a turn that the authority has taken further than predicted counts.
        return distance <= DistanceAllowed
            && Maths.DeltaAngle(predicted.Rotation, received.Rotation) <= AngleAllowed
            && Maths.DeltaAngle(predicted.TurretTargetRotation, received.TurretTargetRotation) <= AngleAllowed;
    }

    /// <summary>Runs what isn't confirmed once more, and keeps the new results.</summary>
    public void Replay(Func<UserInput, UserState> apply)
    {
        for (var i = 0; i < _commands.Count; i++)
            _commands[i] = _commands[i] with { State = apply(_commands[i].Input) };
    }

    /// <summary>Shots that the authority had not seen yet when it told its state.</summary>
    public int CountShotsAfter(int tick)
    {
        var count = 0;
        foreach (var command in _commands)
            count += command.HasFired && command.Input.Tick > tick ? 1 : 0;
        return count;
    }

    public void Clear()
    {
        _commands.Clear();
        _unsent.Clear();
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
