using Duskroll.Engine.Input;

namespace Duskroll.Engine.Platform;

/// <summary>Where the system passes nothing on: the text is copied, and the player does the rest.</summary>
public sealed class CopiedSharing : ISharing
{
    public void Share(string title, string text, Action<SharingResult> ended)
    {
        IClipboard.Of(Host.Current).Text = text;
        ended(SharingResult.Unknown);
    }
}
