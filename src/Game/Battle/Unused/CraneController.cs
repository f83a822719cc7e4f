using System.Collections;
using Duskroll.Battle.Maps.Motion;
using Duskroll.Engine.Animation;

namespace Duskroll.Battle.Unused;

/// <summary>Animates a crane that puts something down: the trolley moves sideways, the hook goes down and up.</summary>
public sealed class CraneController(SceneObject engine, SceneObject hook) : Component
{
    /// <summary>Speed of the trolley in metres per second.</summary>
    private const float RollSpeed = 5;
    private const float Rest = 0.5f;

    /// <summary>Height of the hook relative to the trolley, over time.</summary>
    public Curve Curve { get; init; } = Curve.Smooth((0, -1), (0.4f, -1.2f), (2.2f, -7));

    /// <summary>Raised when the trolley has arrived and the hook starts down.</summary>
    public event Action? EventPlayAudio;

    public event Action? EventFinishedCraneAnim;

    public void PlayAnimation(Vector3 slotPosition)
    {
        StopRoutines();
        StartRoutine(SetDown(engine.Position with { X = slotPosition.X }));
    }

    private IEnumerator SetDown(Vector3 place)
    {
        var start = engine.Position;
        var seconds = Vector3.Distance(place, start) / RollSpeed;
        var roll = Curve.Ease(0, 1, seconds);
        for (var time = 0f; time < seconds; time += Clock.Delta)
        {
            engine.Position = Maths.Lerp(start, place, roll.At(time));
            yield return null;
        }
        engine.Position = place;
        EventPlayAudio?.Invoke();
        for (var time = 0f; time < Curve.Length; time += Clock.Delta)
        {
            Lower(time);
            yield return null;
        }
        Lower(Curve.Length);
        yield return Wait.Seconds(Rest);
        EventFinishedCraneAnim?.Invoke();
        yield return Wait.Seconds(Rest);
        for (var time = Curve.Length; time > 0; time -= Clock.Delta)
        {
            Lower(time);
            yield return null;
        }
        Lower(0);
    }

    private void Lower(float time) => hook.LocalPosition = hook.LocalPosition with { Y = Curve.At(time) };
}
