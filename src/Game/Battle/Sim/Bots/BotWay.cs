using Duskroll.Engine.Navigation;

namespace Duskroll.Battle.Sim.Bots;

/// <summary>The way that a bot's tank drives, from corner to corner.</summary>
internal sealed class BotWay
{
    /// <summary>A corner counts as reached from here on.</summary>
    public const float CornerReach = 3;

    /// <summary>A bot that got nowhere for so many seconds thinks again: two tanks that met head on would push each other for good. A
    /// heavy tank needs most of them to turn around.</summary>
    private const float LongestPush = 2.2f;

    private readonly List<Vector3> _corners = [];
    private int _current;
    private Vector3 _lastPlace;
    private float _lastYaw;
    private float _pushing;

    /// <summary>The last one that was found.</summary>
    public NavigationPath Path { get; } = new();

    /// <summary>It drives on; else it stands where it is.</summary>
    public bool IsMoving { get; set; }

    public Vector3 NextCorner => _corners[_current];

    public void Follow(IReadOnlyList<Vector3> corners)
    {
        if (corners.Count == 0)
            return;
        _corners.Clear();
        _corners.AddRange(corners);
        _current = 0;
        IsMoving = true;
    }

    /// <summary>Answers whether a tank has come to the end.</summary>
    public bool Advance(Vector3 place) => Vector3.Distance(place, NextCorner) < CornerReach && ++_current >= _corners.Count;

    public bool IsHeldUp(TankController tank)
    {
        // A heavy tank takes its time to turn around: that is getting somewhere, too.
        var (place, yaw) = (tank.Object.Position, tank.Object.Angles.Y);
        var isInPlace = Vector3.Distance(place, _lastPlace) < 0.5f && MathF.Abs(Maths.DeltaAngle(_lastYaw, yaw)) < 15;
        if (IsMoving && tank.IsAlive && isInPlace && _pushing < LongestPush)
        {
            _pushing += tank.Clock.Delta;
            return false;
        }
        var isHeldUp = _pushing >= LongestPush;
        (_lastPlace, _lastYaw, _pushing) = (place, yaw, 0);
        return isHeldUp;
    }
}
