namespace Duskroll.Engine.Platform;

/// <summary>Messages that the system shows the player, also while the game does not run.</summary>
public interface INotifications
{
    void ShowLater(string id, string message, TimeSpan delay);

    /// <summary>Takes back all that were not shown yet.</summary>
    void Clear();
}
