namespace Duskroll.Battle.Sim;

// Turns the turret by dragging a finger. The formula is defined for Clock.MotionRate frames a second, and turns as far at any other rate.
public sealed partial class InputController
{
    /// <summary>Shortest time over which the finger's speed is measured, in frames at the usual rate. Touch screens report at a rate of
    /// their own: in less time, the speed would be uneven.</summary>
    private const float ShortestMeasure = 0.9f;

    /// <summary>Movement of the finger since its speed was last measured: its length, the degrees that its linear part asks for, and its
    /// time in frames at the usual rate.</summary>
    private (float Way, float Linear, float Frames) _dragged;

    /// <summary>Degrees by which the turret still has to follow the finger.</summary>
    private float _dragAhead;

    /// <summary>Returns the turret's rotation in this frame, in degrees.</summary>
    private float FollowDrag()
    {
        var frames = Clock.UnscaledDelta * Clock.MotionRate;
        _dragged.Frames += frames;
        if (_touchDrag is { InputDelta.X: not 0 and var way })
        {
            // The gain that applies halfway through the movement.
            var time = Clock.UnscaledTime - _touchDrag.StartedMovingTime + ((frames - 1) / 2 / Clock.MotionRate);
            var gain = Maths.Lerp(LowLinearCoefficient, InputLinearCoefficient, (float)time / BeginMovingDeltaTimeThreshold);
            (_dragged.Way, _dragged.Linear) = (_dragged.Way + way, _dragged.Linear + (way * gain));
        }
        if (_dragged.Frames > ShortestMeasure)
        {
            var (speed, linear) = (_dragged.Way / _dragged.Frames, _dragged.Linear / _dragged.Frames);
            var turn = linear + (MathF.CopySign(1, speed) * MathF.Pow(MathF.Abs(speed), InputPowerCoefficient));
            _dragAhead += Math.Clamp(turn, -MaxAngleDeltaPerUpdate, MaxAngleDeltaPerUpdate) * Sensitivity * _dragged.Frames;
            _dragged = default;
        }
        var rest = _dragAhead * MathF.Pow(1 - Maths.Clamp01(InputTouchLerpMultiplier / Clock.MotionRate), frames);
        var followed = _dragAhead - rest;
        _dragAhead = rest;
        return followed;
    }
}
