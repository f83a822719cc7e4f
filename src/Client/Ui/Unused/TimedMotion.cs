using System.Collections;
using Duskroll.Engine.Animation;

namespace Duskroll.Ui.Unused;

/// <summary>Base of animations with a fixed duration. Several can run at the same time; disabling the component cancels them without
/// <see cref="OnFinish"/>.</summary>
public abstract class TimedMotion : Component
{
    /// <summary>Linear from 0 to 1.</summary>
    public static Curve Straight => Curve.Linear((0, 0), (1, 1));

    /// <summary>Duration in seconds.</summary>
    public float Time { get; set; } = 1;

    public Action? OnFinish { get; set; }

    /// <summary>Applies the progress now and in each frame until it exceeds 1, or reaches it with <paramref name="stopsAtOne"/>.</summary>
    protected Routine Run(Action<float> apply, Action? finished = null, bool stopsAtOne = false) =>
        StartRoutine(Steps(apply, finished, stopsAtOne));

    private IEnumerator Steps(Action<float> apply, Action? finished, bool stopsAtOne)
    {
        float progress, elapsed = 0;
        do
        {
            elapsed += Clock.Delta;
            progress = elapsed / Time;
            apply(progress);
            yield return Wait.EndOfFrame;
        }
        while (stopsAtOne ? progress < 1 : progress <= 1);
        OnFinish?.Invoke();
        finished?.Invoke();
    }
}
