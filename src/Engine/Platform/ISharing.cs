namespace Duskroll.Engine.Platform;

/// <summary>The system's share sheet.</summary>
public interface ISharing
{
    /// <summary>Shares a text and reports the result.</summary>
    void Share(string title, string text, Action<SharingResult> ended);
}
