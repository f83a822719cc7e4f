using Duskroll.Battle.Net.Messages;

namespace Duskroll.Battle.Sim;

// The player's own tank runs its inputs itself, sends them to the authority, and is corrected when that came to another result.
public sealed partial class TankController
{
    private readonly Prediction _prediction = new();
    private bool _isReplaying;

    /// <summary>A received state differed too much from what was predicted: by so many metres.</summary>
    internal event Action<float>? Corrected;

    private void StepPredicted()
    {
        if (_initialized && !_networkManager.StopRegisteringInputs)
        {
            if (!_prediction.Confirm(_receivedStateFromServer, out var distance))
            {
                Log.Info("The own tank is put where the server sees it");
                Corrected?.Invoke(distance);
                Replay(_receivedStateFromServer);
            }
            _userInput.Tick = ++_inputTicks;
            var (input, shells) = (_userInput, Shells);
            ApplyInput(input);
            _prediction.Add(input, PredictedState(input.Tick), Shells < shells);
            _prediction.Send(SendInterval, _networkManager.LocalClient?.Connection);
            if (!DontRespawn)
                CountDownToRespawn();
        }
        if (IsAlive)
        {
            NoteDriving(Vector3.Distance(Object.Position, _lastPosition));
            _lastPosition = Object.Position;
        }
    }

    /// <summary>Starts from the authority's state and runs what came after it once more, unseen and unheard.</summary>
    private void Replay(in UserState received)
    {
        var (shells, progress) = (Shells, _gun.Progress);
        ForceState(received);
        _isReplaying = true;
        _prediction.Replay(input =>
        {
            ApplyInput(input);
            return PredictedState(input.Tick);
        });
        _isReplaying = false;
        (_gun.Shells, _gun.Progress) = (shells, progress);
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
}
