namespace Duskroll.Engine.Input;

/// Asks the system for typed text: starts input methods and opens a keyboard on the screen. The window puts its own into
/// the host.
public interface ITextEntry
{
    /// Begins, or tells that the caret moved; the area is in window pixels from the lower left.
    void Begin(PixelRect caret);

    void End();
}
