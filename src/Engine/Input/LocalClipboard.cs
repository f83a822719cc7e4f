namespace Duskroll.Engine.Input;

/// Keeps copied text inside the game.
internal sealed class LocalClipboard : IClipboard
{
    public string Text { get; set; } = "";
}
