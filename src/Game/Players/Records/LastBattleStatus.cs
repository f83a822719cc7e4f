namespace Duskroll.Players.Records;

/// <summary>Status of the player's last online battle.</summary>
public enum LastBattleStatus
{
    /// <summary>The battle has ended, or the player can't rejoin it.</summary>
    Over,

    Running,

    /// <summary>The room server stopped before the battle had a result, and the player got his fuel back.</summary>
    Refunded,
}
