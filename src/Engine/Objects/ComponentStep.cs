namespace Duskroll.Engine.Objects;

/// <summary>The lifecycle steps that the engine calls on a component.</summary>
internal enum ComponentStep
{
    Created, Enabled, Start, Input, PhysicsStep, Frame, AfterFrame, Disabled, Destroyed, Paused, Resumed, Focused, Unfocused, Quitting,
}
