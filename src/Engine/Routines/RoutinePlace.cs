namespace Duskroll.Engine.Routines;

/// What a routine waits for: a place in the frame where it is asked again, a time, or another routine.
internal enum RoutinePlace { Frame, PhysicsStep, EndOfFrame, Time, Routine }
