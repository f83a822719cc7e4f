namespace Duskroll.Engine.Platform;

/// Messages that the system shows the player, also while the game does not run.
public interface INotifications
{
    void ShowLater(string id, string message, TimeSpan delay);

    /// Takes back all that were not shown yet.
    void Clear();
}
