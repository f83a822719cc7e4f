namespace Duskroll.Engine.Objects;

/// <summary>The steps of a component's life that the engine calls.</summary>
internal enum ComponentStep
{
    Created, Enabled, Start, PhysicsStep, Frame, AfterFrame, Disabled, Destroyed, Paused, Resumed, Focused, Unfocused, Quitting,
}
