namespace Duskroll.Engine.Platform;

/// <summary>The system's way to pass a text on to friends.</summary>
public interface ISharing
{
    /// <summary>Tells what became of it.</summary>
    void Share(string title, string text, Action<SharingResult> ended);
}
