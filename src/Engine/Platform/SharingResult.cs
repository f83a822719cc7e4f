namespace Duskroll.Engine.Platform;

/// What became of something that a player was to pass on.
public enum SharingResult
{
    Nothing,
    Shared,

    /// It left the game, and nobody can say whether it arrived.
    Unknown,
}
