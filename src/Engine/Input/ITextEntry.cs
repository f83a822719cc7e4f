namespace Duskroll.Engine.Input;

/// <summary>Asks the system for typed text: starts input methods and opens a keyboard on the screen. The window puts its own into
/// the host.</summary>
public interface ITextEntry
{
    /// <summary>Begins, or tells that the caret moved; the area is in window pixels from the lower left.</summary>
    void Begin(PixelRect caret);

    void End();
}
