namespace Duskroll.Engine.Input;

/// The system's clipboard. The window puts its own into the host; without one, copied text stays inside the game.
public interface IClipboard
{
    string Text { get; set; }
}
