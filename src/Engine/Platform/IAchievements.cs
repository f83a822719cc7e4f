namespace Duskroll.Engine.Platform;

/// <summary>What a player can boast of elsewhere, under the account that the system knows.</summary>
public interface IAchievements
{
    bool IsSignedIn { get; }

    /// <summary>How far the player is, in percent. The same again changes nothing.</summary>
    void Report(string id, double percent);

    /// <summary>Shows him what he has reached, where he can boast of it.</summary>
    void Show();
}
