namespace Duskroll.Engine.Input;

public enum InputEventKind { Move, Down, Up, Cancelled, Wheel, KeyDown, KeyUp, Text, Composition }
