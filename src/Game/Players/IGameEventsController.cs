namespace Duskroll.Players;

/// Shows the player what a moment of the game brought, in the scene that is open.
public interface IGameEventsController
{
    void NotificaSoftCurrencyReward(int amount);

    void NotificaDiamondGetReward(int amount);

    /// For a video that was watched.
    void NotificaDiamondReward(int amount);

    /// For a video that was watched.
    void NotificaFuelReward(int amount);

    void NotificaIntegralTokenCurrencyReward(int amount);

    /// For missions of a former day, which were paid while he was away.
    void MissionsPaid(int silver, int gold)
    {
    }

    /// A clan mate gathers a squad.
    void PartyCreated(string leaderName);

    /// Somebody has called him in the chat.
    void ChatMention(string author, string message)
    {
    }
}
