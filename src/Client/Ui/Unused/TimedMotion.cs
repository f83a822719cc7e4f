using System.Collections;
using Duskroll.Engine.Animation;

namespace Duskroll.Ui.Unused;

/// <summary>A motion that takes its time and then tells that it is over. Each start is a run of its own: a second one does not stop
/// the first. Switched off on the way, it tells nothing.</summary>
public abstract class TimedMotion : Component
{
    /// <summary>Straight from 0 to 1.</summary>
    public static Curve Straight => Curve.Linear((0, 0), (1, 1));

    /// <summary>Seconds.</summary>
    public float Time { get; set; } = 1;

    public Action? OnFinish { get; set; }

    /// <summary>Applies the progress at once and then every frame, up to the first step beyond 1 (or the first that reaches it).</summary>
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
