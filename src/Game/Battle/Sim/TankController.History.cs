namespace Duskroll.Battle.Sim;

// Where the tank was within the last second, on the authority: a shot is tried there when it misses now.
public sealed partial class TankController
{
    private const int StatesSaved = 10;
    private const float HistorySaveTimeSeconds = 0.1f;

    private readonly (Vector3 Position, float Yaw)[] _stateBuffer = new (Vector3, float)[StatesSaved];
    private (Vector3 Position, float Yaw) _stateSnapshot;
    private float _stateBufferElapsedTime;

    /// The oldest entry, which is the next to be written.
    private int _oldestState;
    private int _rewoundState;

    /// From now on the tank was nowhere else.
    public void ResetStateHistory() => Array.Fill(_stateBuffer, (Object.Position, _rotation));

    /// Remembers the present pose, so that the tank can be put elsewhere for a moment.
    public void SaveSnaphot()
    {
        _stateSnapshot = (Object.Position, _rotation);
        _rewoundState = _oldestState;
    }

    /// Puts the tank where it was: the oldest pose first, then the newest, and from there backwards.
    public void Rewind()
    {
        Put(_stateBuffer[_rewoundState]);
        _rewoundState = (_rewoundState + _stateBuffer.Length - 1) % _stateBuffer.Length;
    }

    /// Puts the tank back.
    public void Resume() => Put(_stateSnapshot);

    private void SaveHistory()
    {
        _stateBufferElapsedTime += Clock.PhysicsDelta;
        if (_stateBufferElapsedTime <= HistorySaveTimeSeconds)
            return;
        _stateBufferElapsedTime = 0;
        _stateBuffer[_oldestState] = (Object.Position, _rotation);
        _oldestState = (_oldestState + 1) % _stateBuffer.Length;
    }

    private void Put((Vector3 Position, float Yaw) pose) => Object.SetPose(pose.Position, Maths.Euler(0, pose.Yaw, 0));
}
