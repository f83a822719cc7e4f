namespace Duskroll.Players;

/// <summary>Notifies the player of rewards and events in the current scene.</summary>
public interface IGameEventsController
{
    void NotificaSoftCurrencyReward(int amount);

    void NotificaDiamondGetReward(int amount);

    /// <summary>Gold for watching a video.</summary>
    void NotificaDiamondReward(int amount);

    /// <summary>Fuel for watching a video.</summary>
    void NotificaFuelReward(int amount);

    void NotificaIntegralTokenCurrencyReward(int amount);

    /// <summary>A new tank was equipped in place of the former one.</summary>
    void TankTookPlace(string tank, string former)
    {
    }

    /// <summary>Rewards of an ended event that the player hadn't collected have arrived by mail.</summary>
    void LeftoversCame(string title)
    {
    }

    /// <summary>A clan mate has created a squad.</summary>
    void PartyCreated(string leaderName);

    /// <summary>A member of the last squad waits for the next one. Repeated as long as he waits.</summary>
    void SquadAwaited(UniqueId by, string name)
    {
    }

    /// <summary>Another player has mentioned this one in the chat.</summary>
    void ChatMention(string author, string message)
    {
    }
}
