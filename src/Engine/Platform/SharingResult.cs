namespace Duskroll.Engine.Platform;

/// <summary>Result of sharing a text.</summary>
public enum SharingResult
{
    Nothing,
    Shared,

    /// <summary>The text left the game, but whether it was shared is unknown.</summary>
    Unknown,
}
