using Duskroll.Engine.Input;

namespace Duskroll.Engine.Platform;

/// <summary>Sharing for systems without a share sheet: copies the text to the clipboard.</summary>
public sealed class CopiedSharing : ISharing
{
    public void Share(string title, string text, Action<SharingResult> ended)
    {
        IClipboard.Of(Host.Current).Text = text;
        ended(SharingResult.Unknown);
    }
}
