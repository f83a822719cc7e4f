namespace Duskroll.Battle.Sim;

/// Where a tank was within the last second, on the authority: a shot is tried there when it misses now.
public sealed class PoseHistory(SceneObject tank)
{
    private const int StatesSaved = 10;
    private const float SaveInterval = 0.1f;

    private readonly (Vector3 Position, Quaternion Rotation)[] _poses = new (Vector3, Quaternion)[StatesSaved];
    private (Vector3 Position, Quaternion Rotation) _now;
    private float _elapsed;

    /// The oldest entry, which is the next to be written.
    private int _oldest;
    private int _rewound;

    /// From now on the tank was nowhere else.
    public void Reset() => Array.Fill(_poses, (tank.Position, tank.Rotation));

    /// One physics step.
    public void Step()
    {
        _elapsed += Clock.PhysicsDelta;
        if (_elapsed <= SaveInterval)
            return;
        _elapsed = 0;
        _poses[_oldest] = (tank.Position, tank.Rotation);
        _oldest = (_oldest + 1) % _poses.Length;
    }

    /// Remembers the present pose, so that the tank can be put elsewhere for a moment.
    public void SaveSnaphot()
    {
        _now = (tank.Position, tank.Rotation);
        _rewound = _oldest;
    }

    /// Puts the tank where it was: the oldest pose first, then the newest, and from there backwards.
    public void Rewind()
    {
        tank.SetPose(_poses[_rewound].Position, _poses[_rewound].Rotation);
        _rewound = (_rewound + _poses.Length - 1) % _poses.Length;
    }

    /// Puts the tank back.
    public void Resume() => tank.SetPose(_now.Position, _now.Rotation);
}
