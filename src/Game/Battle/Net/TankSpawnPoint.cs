using Duskroll.Data;
namespace Duskroll.Battle.Net;

/// <summary>A place where tanks enter the battle, and that bots drive to.</summary>
public sealed class TankSpawnPoint(GameTeam team) : Component
{
    /// <summary>Seconds for which a point that was picked is left to the one tank.</summary>
    private const float InUseTime = 5.1f;

    private double _pickTime = double.NegativeInfinity;

    /// <summary>Who spawns here; None stands for everybody.</summary>
    public GameTeam Team { get; } = team;

    public SceneObject Pick()
    {
        _pickTime = Clock.Time;
        return Object;
    }

    /// <summary>Whether it was picked a moment ago; else how far it is from a point.</summary>
    public bool IsInUse(Vector3 point, out float distance)
    {
        var inUse = Clock.Time - _pickTime < InUseTime;
        distance = inUse ? 0 : Vector3.Distance(Object.Position, point);
        return inUse;
    }
}
