using Duskroll.Engine.Input;

namespace Duskroll.Engine.Platform;

/// Where the system passes nothing on: the text is copied, and the player does the rest.
public sealed class CopiedSharing : ISharing
{
    public void Share(string title, string text, Action<SharingResult> ended)
    {
        IClipboard.Of(Host.Current).Text = text;
        ended(SharingResult.Unknown);
    }
}
