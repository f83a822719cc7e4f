namespace Duskroll.Engine.Platform;

/// <summary>What became of something that a player was to pass on.</summary>
public enum SharingResult
{
    Nothing,
    Shared,

    /// <summary>It left the game, and nobody can say whether it arrived.</summary>
    Unknown,
}
