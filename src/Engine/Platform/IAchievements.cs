namespace Duskroll.Engine.Platform;

/// <summary>The system's achievements service.</summary>
public interface IAchievements
{
    /// <summary>False on systems without such a service.</summary>
    bool IsAvailable { get; }

    bool IsSignedIn { get; }

    /// <summary>Reports progress towards an achievement, in percent. Idempotent.</summary>
    void Report(string id, double percent);

    /// <summary>Opens the system's list of achievements.</summary>
    void Show();
}
