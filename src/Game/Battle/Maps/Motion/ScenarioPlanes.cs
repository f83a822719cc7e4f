/*
 * Drives a fixed set of planes that are reused. OnStart hides them all and draws the first
 * interval, then OnFrame counts up and calls SpawnPlane at each interval's end.
 */
namespace Duskroll.Battle.Maps.Motion;

/// <summary>Sends planes across the map at random intervals.</summary>
public sealed class ScenarioPlanes(params Plane[] planes) : Component
{
    private readonly RandomSource _random = new(3);
    private float _timer;
    private float _spawnTime;

    /// <summary>Seconds between two planes.</summary>
    public FloatRange TimeRange { get; init; } = new(15, 50);

    /// <summary>Starts a random idle plane, if there is one.</summary>
    public void SpawnPlane()
    {
        var idle = planes.Where(plane => !plane.Alive).ToList();
        if (idle.Count == 0)
            return;
        var plane = idle[_random.Range(0, idle.Count)];
        plane.Active = true;
        plane.Spawn();
    }

    protected override void OnStart()
    {
        _spawnTime = TimeRange.RandomValue(_random);
        foreach (var plane in planes)
        {
            Object.AddChild(plane.Object);
            // A plane clears Alive only if somebody listens to this event, so the handler also
            // makes it idle again for SpawnPlane.
            plane.EventFinished += static finished => finished.Active = false;
            plane.Active = false;
        }
    }

    protected override void OnFrame()
    {
        // The timer restarts even if no plane was idle, so that turn is dropped rather than made
        // up later.
        if (_timer >= _spawnTime)
        {
            SpawnPlane();
            (_timer, _spawnTime) = (0, TimeRange.RandomValue(_random));
        }
        _timer += Clock.Delta;
    }
}
