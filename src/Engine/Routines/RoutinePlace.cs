namespace Duskroll.Engine.Routines;

/// <summary>What a routine waits for: a place in the frame where it is asked again, a time, or another routine.</summary>
internal enum RoutinePlace { Frame, PhysicsStep, EndOfFrame, Time, Routine }
