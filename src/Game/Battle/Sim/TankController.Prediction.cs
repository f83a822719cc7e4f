using Duskroll.Battle.Net.Messages;

namespace Duskroll.Battle.Sim;

// The player's own tank obeys at once: it runs the inputs itself, sends them to the authority, and is corrected when that
// came to another result.
public sealed partial class TankController
{
    /// How far the authority's state may be from the predicted one, in metres and in degrees.
    private const float DistanceAllowed = 0.1f;
    private const float AngleAllowed = 1;

    /// Inputs that were applied here and not confirmed yet, with the state after each.
    private readonly List<UserCommand> _userCommandLocal = new(30);
    private readonly NetworkMessageList<UserInput> _userInputMessage = new();
    private float _sendElapsedTime;
    private bool _isReplaying;

    /// A received state differed too much from what was predicted: by so many metres.
    internal event Action<float>? Corrected;

    private void StepPredicted()
    {
        if (_initialized && !_networkManager.StopRegisteringInputs)
        {
            Reconciliate(_receivedStateFromServer);
            _userInput.Tick = ++_inputTicks;
            var (input, shells) = (_userInput, _currentShells);
            ApplyInput(input);
            _userCommandLocal.Add(new UserCommand(input, PredictedState(input.Tick), _currentShells < shells));
            _userInputMessage.Add(input);
            SendCommands();
            if (!DontRespawn)
                CountDownToRespawn();
        }
        if (IsAlive)
        {
            NoteDriving(Vector3.Distance(Object.Position, _lastPosition));
            _lastPosition = Object.Position;
        }
    }

    private void SendCommands()
    {
        _sendElapsedTime += Clock.PhysicsDelta;
        if (_sendElapsedTime <= SendInterval)
            return;
        _sendElapsedTime = 0;
        _networkManager.LocalClient?.Connection?.Send(BattleMessages.UserInputs, _userInputMessage);
        _userInputMessage.Clear();
    }

    private void Reconciliate(in UserState received)
    {
        var index = FindInputIndex(received.Tick);
        if (index < 0)
            return;
        var predicted = _userCommandLocal[index].State;
        var distance = Vector3.Distance(predicted.Position, received.Position);
        if (distance > DistanceAllowed
            || Maths.DeltaAngle(predicted.Rotation, received.Rotation) > AngleAllowed
            || Maths.DeltaAngle(predicted.TurretTargetRotation, received.TurretTargetRotation) > AngleAllowed)
        {
            Log.Info("The own tank is put where the server sees it");
            Corrected?.Invoke(distance);
            Replay(received, index + 1);
        }
        _userCommandLocal.RemoveRange(0, index + 1);
    }

    /// Starts from the authority's state and runs what came after it once more, unseen and unheard.
    private void Replay(in UserState received, int first)
    {
        var (shells, reload) = (_currentShells, ReloadPercent);
        ForceState(received);
        _isReplaying = true;
        for (var i = first; i < _userCommandLocal.Count; i++)
        {
            var command = _userCommandLocal[i];
            ApplyInput(command.Input);
            _userCommandLocal[i] = command with { State = PredictedState(command.Input.Tick) };
        }
        _isReplaying = false;
        (_currentShells, ReloadPercent) = (shells, reload);
    }

    private int FindInputIndex(int tick)
    {
        for (var i = 0; i < _userCommandLocal.Count; i++)
        {
            if (_userCommandLocal[i].Input.Tick == tick)
                return i;
        }
        return -1;
    }

    /// Shots that the authority had not seen yet when it told its state.
    private int CountUnconfirmedShots(int tick)
    {
        var count = 0;
        foreach (var command in _userCommandLocal)
            count += command.HasFired && command.Input.Tick > tick ? 1 : 0;
        return count;
    }

    private UserState PredictedState(int tick) => new()
    {
        Tick = tick,
        Position = Object.Position,
        Rotation = _rotation,
        Velocity = _velocity,
        TurnVelocity = _turnVelocity,
        TurretRotation = _turretRotation,
        TurretTargetRotation = _turretTargetRotation,
    };

    private void ForgetCommands()
    {
        _userCommandLocal.Clear();
        _userInputMessage.Clear();
    }

    private readonly record struct UserCommand(UserInput Input, UserState State, bool HasFired);
}
