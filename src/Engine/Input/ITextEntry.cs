namespace Duskroll.Engine.Input;

/// <summary>The system's text input: input methods and on-screen keyboard. Provided by the window.</summary>
public interface ITextEntry
{
    /// <summary>Starts text input, or updates the caret position. The area is in window pixels from the lower left.</summary>
    void Begin(PixelRect caret);

    void End();
}
