namespace Duskroll.Engine.Input;

/// <summary>A finger on the screen. <c>Delta</c> is its movement in this frame, <c>Began</c> the unscaled time of the press;
/// <c>Pressure</c> is 1 for an ordinary touch and 0 where the device doesn't measure it.</summary>
public readonly record struct Touch(int Id, TouchPhase Phase, Vector2 Position, Vector2 Delta, double Began, float Pressure = 0);
