namespace Duskroll.Engine.Input;

/// <summary>A clipboard that is only visible to this game.</summary>
internal sealed class LocalClipboard : IClipboard
{
    public string Text { get; set; } = "";
}
