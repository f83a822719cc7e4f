namespace Duskroll.Battle.Net.Modes;

/// <summary>Knows where the flags and their bases are.</summary>
public interface ICaptureTheFlagController
{
    Vector3 SpawnAPosition { get; }

    Vector3 SpawnBPosition { get; }

    /// <summary>Where the flag is now, at its base or with who carries it.</summary>
    Vector3 FlagAPosition { get; }

    Vector3 FlagBPosition { get; }
}
