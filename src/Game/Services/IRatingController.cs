namespace Duskroll.Services;

/// <summary>Asks the player to rate the game. Not all scenes have one.</summary>
public interface IRatingController
{
    /// <summary>Returns whether the question is shown. Calls <paramref name="shown"/> when it appears, and <paramref name="action"/> with
    /// the player's answer.</summary>
    bool AskForReview(bool hardMessage, Action shown, Action<bool> action);
}
