namespace Duskroll.Engine.Platform;

/// What a player can boast of elsewhere, under the account that the system knows.
public interface IAchievements
{
    bool IsSignedIn { get; }

    /// How far the player is, in percent. The same again changes nothing.
    void Report(string id, double percent);

    /// Shows him what he has reached, where he can boast of it.
    void Show();
}
