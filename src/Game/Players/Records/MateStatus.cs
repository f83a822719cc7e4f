namespace Duskroll.Players.Records;

/// <summary>Whether a clan mate is online, offline or in a battle.</summary>
public enum MateStatus
{
    /// <summary>Online, and not in a battle.</summary>
    Here,

    /// <summary>The game is closed.</summary>
    Away,

    /// <summary>In a running battle, even without a connection to the account server.</summary>
    Fighting,
}
