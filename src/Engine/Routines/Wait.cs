namespace Duskroll.Engine.Routines;

/// <summary>What a routine yields to be resumed later than in the next frame.</summary>
public abstract class Wait
{
    /// <summary>After the frame has been drawn.</summary>
    public static readonly Wait EndOfFrame = new Place(RoutinePlace.EndOfFrame);

    public static readonly Wait PhysicsStep = new Place(RoutinePlace.PhysicsStep);

    internal virtual RoutinePlace At => RoutinePlace.Frame;

    /// <summary>Game time.</summary>
    public static Wait Seconds(float seconds) => new Time(seconds);

    public static Wait Until(Func<bool> condition) => new Condition(condition, true);

    public static Wait While(Func<bool> condition) => new Condition(condition, false);

    /// <summary>Called when the routine yields this.</summary>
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
