namespace Duskroll.Engine.Input;

/// <summary>Keeps copied text inside the game.</summary>
internal sealed class LocalClipboard : IClipboard
{
    public string Text { get; set; } = "";
}
