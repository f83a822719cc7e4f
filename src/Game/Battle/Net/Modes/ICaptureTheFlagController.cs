namespace Duskroll.Battle.Net.Modes;

/// Knows where the flags and their bases are.
public interface ICaptureTheFlagController
{
    Vector3 SpawnAPosition { get; }

    Vector3 SpawnBPosition { get; }

    /// Where the flag is now, at its base or with who carries it.
    Vector3 FlagAPosition { get; }

    Vector3 FlagBPosition { get; }
}
