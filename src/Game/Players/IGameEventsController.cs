namespace Duskroll.Players;

/// <summary>Shows the player what a moment of the game brought, in the scene that is open.</summary>
public interface IGameEventsController
{
    void NotificaSoftCurrencyReward(int amount);

    void NotificaDiamondGetReward(int amount);

    /// <summary>For a video that was watched.</summary>
    void NotificaDiamondReward(int amount);

    /// <summary>For a video that was watched.</summary>
    void NotificaFuelReward(int amount);

    void NotificaIntegralTokenCurrencyReward(int amount);

    /// <summary>For missions of a former day, which were paid while he was away.</summary>
    void MissionsPaid(int silver, int gold)
    {
    }

    /// <summary>A gift stands where the chosen tank stood.</summary>
    void TankTookPlace(string tank, string former)
    {
    }

    /// <summary>What he had reached there, but not collected in time, lies in his mail.</summary>
    void LeftoversCame(string title)
    {
    }

    /// <summary>A clan mate gathers a squad.</summary>
    void PartyCreated(string leaderName);

    /// <summary>A mate of the last squad waits for the next one. Told again and again as long as he does.</summary>
    void SquadAwaited(UniqueId by, string name)
    {
    }

    /// <summary>Somebody has called him in the chat.</summary>
    void ChatMention(string author, string message)
    {
    }
}
