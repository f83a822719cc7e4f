namespace Duskroll.Players.Records;

/// <summary>What has become of the player's last online battle.</summary>
public enum LastBattleStatus
{
    /// <summary>Over, or the player can't rejoin it.</summary>
    Over,

    Running,

    /// <summary>Lost with its server. The player has his fuel back.</summary>
    Refunded,
}
