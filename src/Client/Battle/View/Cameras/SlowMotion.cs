namespace Duskroll.Battle.View.Cameras;

/// <summary>Lets the whole game run slower for a while. Game time never stands still, or nothing that runs in it would ever end;
/// and it is itself again when this goes, however it goes.</summary>
public abstract class SlowMotion : Component
{
    private const float Slowest = 0.02f;

    /// <summary>How fast game time runs against real time.</summary>
    protected float TimeScale
    {
        get => Clock.Scale;
        set => Clock.Scale = MathF.Max(value, Slowest);
    }

    protected override void OnDisabled() => TimeScale = 1;
}
