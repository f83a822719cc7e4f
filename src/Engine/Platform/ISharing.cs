namespace Duskroll.Engine.Platform;

/// The system's way to pass a text on to friends.
public interface ISharing
{
    /// Tells whether something was shared.
    void Share(string title, string text, Action<bool> ended);
}
