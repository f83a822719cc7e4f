namespace Duskroll.Engine.Input;

/// A finger on the screen: its number, where it is now, how far it moved in this frame, and the game's unscaled time at
/// which it came down.
public readonly record struct Touch(int Id, TouchPhase Phase, Vector2 Position, Vector2 Delta, double Began);
