namespace Duskroll.Engine.Routines;

/// <summary>When a coroutine is resumed: in a phase of the frame, at a time, or when another coroutine ends.</summary>
internal enum RoutinePlace { Frame, PhysicsStep, EndOfFrame, Time, Routine }
