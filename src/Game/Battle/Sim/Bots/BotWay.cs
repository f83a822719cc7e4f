using Duskroll.Engine.Navigation;

namespace Duskroll.Battle.Sim.Bots;

/// <summary>Path following, from corner to corner.</summary>
internal sealed class BotWay
{
    /// <summary>Distance in metres at which a corner counts as reached.</summary>
    public const float CornerReach = 3;

    /// <summary>Seconds without progress after which a bot counts as stuck, for example when two tanks push each other. Must exceed the
    /// time a heavy tank needs to turn around.</summary>
    private const float StuckTime = 2.2f;

    private readonly List<Vector3> _corners = [];
    private int _current;
    private Vector3 _lastPlace;
    private float _lastYaw;
    private float _pushing;

    /// <summary>The last path found.</summary>
    public NavigationPath Path { get; } = new();

    /// <summary>False while the bot stands.</summary>
    public bool IsMoving { get; set; }

    public Vector3 NextCorner => _corners[_current];

    public void SetPath(IReadOnlyList<Vector3> corners)
    {
        if (corners.Count == 0)
            return;
        _corners.Clear();
        _corners.AddRange(corners);
        _current = 0;
        IsMoving = true;
    }

    /// <summary>Advances to the next corner; returns true at the end of the path.</summary>
    public bool Advance(Vector3 place) => Vector3.Distance(place, NextCorner) < CornerReach && ++_current >= _corners.Count;

    public bool IsHeldUp(TankController tank)
    {
        // Turning on the spot counts as progress, since heavy tanks are slow.
        var (place, yaw) = (tank.Object.Position, tank.Object.Angles.Y);
        var isInPlace = Vector3.Distance(place, _lastPlace) < 0.5f && MathF.Abs(Maths.DeltaAngle(_lastYaw, yaw)) < 15;
        if (IsMoving && tank.IsAlive && isInPlace && _pushing < StuckTime)
        {
            _pushing += tank.Clock.Delta;
            return false;
        }
        var isHeldUp = _pushing >= StuckTime;
        (_lastPlace, _lastYaw, _pushing) = (place, yaw, 0);
        return isHeldUp;
    }
}
