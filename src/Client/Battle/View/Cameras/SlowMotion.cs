namespace Duskroll.Battle.View.Cameras;

/// <summary>Slows down game time. It never stops completely, since running effects would not end; disabling the component restores
/// it.</summary>
public abstract class SlowMotion : Component
{
    private const float MinScale = 0.02f;

    /// <summary>Speed of game time relative to real time.</summary>
    protected float TimeScale
    {
        get => Clock.Scale;
        set => Clock.Scale = MathF.Max(value, MinScale);
    }

    protected override void OnDisabled() => TimeScale = 1;
}
