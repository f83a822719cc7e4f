namespace Duskroll.Battle.Sim;

/// <summary>Where a tank was within the last second, on the authority: a shot is tried there when it misses now.</summary>
public sealed class PoseHistory(SceneObject tank)
{
    private const int StatesSaved = 10;
    private const float SaveInterval = 0.1f;

    private readonly (Vector3 Position, Quaternion Rotation)[] _poses = new (Vector3, Quaternion)[StatesSaved];
    private (Vector3 Position, Quaternion Rotation) _now;
    private float _elapsed;

    /// <summary>The oldest entry, which is the next to be written.</summary>
    private int _oldest;
    private int _rewound;

    /// <summary>From now on the tank was nowhere else.</summary>
    public void Reset() => Array.Fill(_poses, (tank.Position, tank.Rotation));

    /// <summary>One physics step.</summary>
    public void Step()
    {
        _elapsed += Clock.PhysicsDelta;
        if (_elapsed <= SaveInterval)
            return;
        _elapsed = 0;
        _poses[_oldest] = (tank.Position, tank.Rotation);
        _oldest = (_oldest + 1) % _poses.Length;
    }

    /// <summary>Remembers the present pose, so that the tank can be put elsewhere for a moment.</summary>
    public void SaveSnaphot()
    {
        _now = (tank.Position, tank.Rotation);
        _rewound = _oldest;
    }

    /// <summary>Puts the tank where it was: the oldest pose first, then the newest, and from there backwards.</summary>
    public void Rewind()
    {
        tank.SetPose(_poses[_rewound].Position, _poses[_rewound].Rotation);
        _rewound = (_rewound + _poses.Length - 1) % _poses.Length;
    }

    /// <summary>Puts the tank back.</summary>
    public void Resume() => tank.SetPose(_now.Position, _now.Rotation);
}
