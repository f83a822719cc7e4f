namespace Duskroll.Services;

/// <summary>Asks the player how he likes the game, in scenes that can.</summary>
public interface IRatingController
{
    /// <summary>Whether the question will come up. Told when it is seen, and then whether he wants to rate the game.</summary>
    bool AskForReview(bool hardMessage, Action shown, Action<bool> action);
}
