namespace Duskroll.Engine.Platform;

/// The system's way to pass a text on to friends.
public interface ISharing
{
    /// Tells what became of it.
    void Share(string title, string text, Action<SharingResult> ended);
}
