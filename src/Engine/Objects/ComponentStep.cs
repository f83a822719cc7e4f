namespace Duskroll.Engine.Objects;

/// The steps of a component's life that the engine calls.
internal enum ComponentStep
{
    Created, Enabled, Start, PhysicsStep, Frame, AfterFrame, Disabled, Destroyed, Paused, Resumed, Focused, Unfocused, Quitting,
}
