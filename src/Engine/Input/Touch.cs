namespace Duskroll.Engine.Input;

/// <summary>A finger on the screen: its number, where it is now, how far it moved in this frame, the game's unscaled time at which
/// it came down, and how hard it presses (1 is an ordinary touch; 0 where the device can't tell).</summary>
public readonly record struct Touch(int Id, TouchPhase Phase, Vector2 Position, Vector2 Delta, double Began, float Pressure = 0);
