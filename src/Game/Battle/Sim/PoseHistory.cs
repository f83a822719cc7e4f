namespace Duskroll.Battle.Sim;

/// <summary>A tank's poses within the last second, on the authority; used for lag compensation.</summary>
public sealed class PoseHistory(SceneObject tank)
{
    private const int StatesSaved = 10;
    private const float SaveInterval = 0.1f;

    private readonly (Vector3 Position, Quaternion Rotation)[] _poses = new (Vector3, Quaternion)[StatesSaved];
    private (Vector3 Position, Quaternion Rotation) _now;
    private float _elapsed;

    /// <summary>Index of the oldest entry, which is overwritten next.</summary>
    private int _oldest;
    private int _rewound;

    /// <summary>Fills the history with the current pose.</summary>
    public void Reset() => Array.Fill(_poses, (tank.Position, tank.Rotation));

    /// <summary>Called in each physics step; stores a pose every tenth of a second.</summary>
    public void Step()
    {
        _elapsed += Clock.PhysicsDelta;
        if (_elapsed <= SaveInterval)
            return;
        _elapsed = 0;
        _poses[_oldest] = (tank.Position, tank.Rotation);
        _oldest = (_oldest + 1) % _poses.Length;
    }

    /// <summary>Saves the current pose before a rewind.</summary>
    public void SaveSnaphot()
    {
        _now = (tank.Position, tank.Rotation);
        _rewound = _oldest;
    }

    /// <summary>Moves the tank to a past pose: first the oldest, then from the newest backwards.</summary>
    public void Rewind()
    {
        tank.SetPose(_poses[_rewound].Position, _poses[_rewound].Rotation);
        _rewound = (_rewound + _poses.Length - 1) % _poses.Length;
    }

    /// <summary>Restores the pose saved by <see cref="SaveSnaphot"/>.</summary>
    public void Resume() => tank.SetPose(_now.Position, _now.Rotation);
}
