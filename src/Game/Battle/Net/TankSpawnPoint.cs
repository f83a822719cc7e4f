using Duskroll.Data;
namespace Duskroll.Battle.Net;

/// <summary>A position where tanks spawn; bots also use it as a destination.</summary>
public sealed class TankSpawnPoint(GameTeam team) : Component
{
    /// <summary>Seconds for which a picked point stays reserved.</summary>
    private const float InUseTime = 5.1f;

    private double _pickTime = double.NegativeInfinity;

    /// <summary>The team that spawns here; None for all.</summary>
    public GameTeam Team { get; } = team;

    public SceneObject Pick()
    {
        _pickTime = Clock.Time;
        return Object;
    }

    /// <summary>Returns true when the point is reserved; otherwise the distance to a position.</summary>
    public bool IsInUse(Vector3 point, out float distance)
    {
        var inUse = Clock.Time - _pickTime < InUseTime;
        distance = inUse ? 0 : Vector3.Distance(Object.Position, point);
        return inUse;
    }
}
