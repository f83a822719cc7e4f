/*
 * Tells which fields of an InputEvent count, as its factory methods show.
 */
namespace Duskroll.Engine.Input;

public enum InputEventKind { Move, Push, Down, Up, Cancelled, Wheel, KeyDown, KeyUp, Text, Composition }
