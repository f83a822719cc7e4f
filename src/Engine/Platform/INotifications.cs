namespace Duskroll.Engine.Platform;

/// <summary>The system's notifications, which also appear while the game isn't running.</summary>
public interface INotifications
{
    void ShowLater(string id, string message, TimeSpan delay);

    /// <summary>Cancels all scheduled notifications.</summary>
    void Clear();
}
