namespace Duskroll.Engine.Routines;

/// <summary>Condition that a coroutine yields to resume later than in the next frame.</summary>
public abstract class Wait
{
    /// <summary>Resumes after the frame has been drawn.</summary>
    public static readonly Wait EndOfFrame = new Place(RoutinePlace.EndOfFrame);

    public static readonly Wait PhysicsStep = new Place(RoutinePlace.PhysicsStep);

    internal virtual RoutinePlace At => RoutinePlace.Frame;

    /// <summary>Waits in game time, which the time scale affects.</summary>
    public static Wait Seconds(float seconds) => new Time(seconds);

    public static Wait Until(Func<bool> condition) => new Condition(condition, true);

    public static Wait While(Func<bool> condition) => new Condition(condition, false);

    /// <summary>Time at which the wait ends; read once, when the coroutine yields it.</summary>
    internal virtual double Due(Clock clock) => 0;

    internal virtual bool IsOver(Clock clock, double due) => true;

    private sealed class Place(RoutinePlace at) : Wait
    {
        internal override RoutinePlace At => at;
    }

    private sealed class Time(float seconds) : Wait
    {
        internal override RoutinePlace At => RoutinePlace.Time;

        internal override double Due(Clock clock) => clock.Time + seconds;

        internal override bool IsOver(Clock clock, double due) => clock.Time >= due - 1e-6;
    }

    private sealed class Condition(Func<bool> condition, bool wanted) : Wait
    {
        internal override bool IsOver(Clock clock, double due) => condition() == wanted;
    }
}
