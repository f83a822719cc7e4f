using Duskroll.Battle.Net.Messages;

namespace Duskroll.Battle.Sim;

// Client-side prediction and reconciliation of the player's own tank.
public sealed partial class TankController
{
    /// <summary>Maximum number of inputs that are sent and unacknowledged. After a gap in the connection they arrive at once, and the
    /// server would drop further ones and throw the tank back.</summary>
    private const int MaxAhead = MaxQueuedInputs - (2 * MaxInputsPerStep);

    /// <summary>Seconds after which a waiting tank sends one more input. If the server has dropped all others, as it does before the match
    /// begins, it answers this one.</summary>
    private const float RetryInterval = 2;

    private readonly Prediction _prediction = new();
    private bool _isReplaying;

    /// <summary>Raised after a misprediction, with its distance in metres.</summary>
    internal event Action<float>? Corrected;

    private int SendLimit => MaxAhead + (int)(_prediction.TimeWithoutAnswer / RetryInterval);

    /// <summary>True while a gap in the connection stops the tank. It drives on for longer when answers always take their time; the inputs
    /// of that time are sent once the server has answered.</summary>
    private bool IsWaitingForServer => _prediction.Count >= SendLimit + _prediction.Latency;

    private void StepPredicted()
    {
        if (!_networkManager.StopRegisteringInputs)
        {
            if (!_prediction.Acknowledge(_receivedStateFromServer, IsAlive, out var distance))
            {
                Log.Info($"Misprediction corrected by {distance:0.00} m");
                Corrected?.Invoke(distance);
                Replay(_receivedStateFromServer);
            }
            // Inputs from before the respawn would reach the server after it, and drive the tank before the player sees it.
            if (IsAlive && !IsWaitingForServer)
            {
                _userInput.Tick++;
                var (input, shells) = (_userInput, Shells);
                ApplyInput(input);
                _prediction.Add(input, PredictedState(input.Tick), Shells < shells);
            }
            _prediction.Send(SendInterval, SendLimit, _networkManager.LocalClient?.Connection);
            if (!DontRespawn)
                CountDownToRespawn();
        }
        if (IsAlive)
        {
            RecordDriving(Vector3.Distance(Object.Position, _lastPosition));
            _lastPosition = Object.Position;
        }
    }

    /// <summary>Reconciliation: applies the unacknowledged inputs again from the authority's state, without effects.</summary>
    private void Replay(in UserState received)
    {
        var (shells, progress) = (Shells, _gun.Progress);
        ForceState(received);
        RewindContacts(_prediction.Count);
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
