namespace Duskroll.Services;

/// Asks the player how he likes the game, in scenes that can.
public interface IRatingController
{
    /// Whether the question will come up. Told when it is seen, and then whether he wants to rate the game.
    bool AskForReview(bool hardMessage, Action shown, Action<bool> action);
}
