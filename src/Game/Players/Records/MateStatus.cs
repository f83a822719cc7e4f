namespace Duskroll.Players.Records;

/// <summary>What a clan mate is doing.</summary>
public enum MateStatus
{
    /// <summary>Online, and not in a battle.</summary>
    Here,

    /// <summary>The game is closed.</summary>
    Away,

    /// <summary>In a running battle, even without a connection to the account server.</summary>
    Fighting,
}
