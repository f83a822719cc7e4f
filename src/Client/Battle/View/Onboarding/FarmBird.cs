/*
 * Animates a single bird through three states, which Swim, Sit and FlyOff switch at any time.
 * OnFrame moves the bird by its own clock while it swims or flies; a sitting bird keeps the pose
 * that Sit gave it. The wings are shown only in flight.
 */
using Duskroll.Engine.Models;

namespace Duskroll.Battle.View.Onboarding;

/// <summary>A bird that swims or sits until it is scared away. Slow motion affects it less than other objects, so that its flight is
/// visible.</summary>
public sealed class FarmBird(Bird kind) : Component
{
    private const float SlowPace = 0.35f;
    private const float Beats = 17;
    private const float FlightSpeed = 5.5f;

    private readonly SceneObject _model = Host.Current.Get<ModelKit>().MakeBird(kind);
    private State _state;
    private Vector3 _home;
    private Vector3 _way;
    private float _circle;
    private float _time;

    private enum State
    {
        Sits,
        Swims,
        Flies,
    }

    /// <summary>Swims in circles around a place.</summary>
    public void Swim(Vector3 home, float circle, float since = 0)
    {
        (_state, _home, _circle, _time) = (State.Swims, home, circle, since);
        Spread(false);
    }

    public void Sit(Vector3 place, float yaw)
    {
        _state = State.Sits;
        Spread(false);
        Object.SetPose(place, Maths.Euler(0, yaw, 0));
    }

    /// <summary>Flies away in a direction.</summary>
    public void FlyOff(Vector3 way)
    {
        (_state, _way) = (State.Flies, Vector3.Normalize(way));
        Object.Rotation = Maths.LookRotation(_way with { Y = 0 });
        Spread(true);
    }

    protected override void OnCreated() => Object.AddChild(_model);

    protected override void OnFrame()
    {
        // With a clock scale of 0.05 the bird still moves at 0.35 of real speed. From a scale of
        // 0.5 upwards it moves at full speed.
        var step = Clock.UnscaledDelta * (Clock.Scale < 0.5f ? SlowPace : 1);
        _time += step;
        switch (_state)
        {
            case State.Swims:
                // Half a radian per second, so one lap takes about 12.6 seconds. The path is an
                // ellipse, 0.7 times as deep as it is wide, and the bird looks along its tangent.
                var (sin, cos) = MathF.SinCos(_time * 0.5f);
                Object.SetPose(
                    _home + new Vector3(sin * _circle, 0.015f * MathF.Sin(_time * 2.6f), cos * _circle * 0.7f),
                    Maths.LookRotation(new(cos, 0, -sin * 0.7f)));
                break;
            case State.Flies:
                Object.Position += _way * (FlightSpeed * step);
                // The wings swing up to 48 degrees in opposite directions, about 2.7 times per
                // second.
                var beat = 48 * MathF.Sin(_time * Beats);
                _model.Find("Left wing")!.LocalRotation = Maths.Euler(0, 0, -beat);
                _model.Find("Right wing")!.LocalRotation = Maths.Euler(0, 0, beat);
                break;
        }
    }

    /// <summary>
    /// The model needs both wings under these names, as they are used without a null check.
    /// </summary>
    private void Spread(bool spread) => _model.Find("Left wing")!.Active = _model.Find("Right wing")!.Active = spread;
}
