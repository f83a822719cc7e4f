namespace Duskroll.Benchmark.Twice;

/// <summary>How a player is away from a battle for a while.</summary>
internal enum Absence
{
    None = 0,

    /// <summary>The game keeps running, and reconnects.</summary>
    LostConnection = 1,

    /// <summary>The game is closed and started again.</summary>
    Restart = 2,
}
