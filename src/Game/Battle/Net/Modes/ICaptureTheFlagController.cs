namespace Duskroll.Battle.Net.Modes;

/// <summary>Positions of the flags and their bases.</summary>
public interface ICaptureTheFlagController
{
    Vector3 SpawnAPosition { get; }

    Vector3 SpawnBPosition { get; }

    /// <summary>Current position: at the base, on the ground or with the carrier.</summary>
    Vector3 FlagAPosition { get; }

    Vector3 FlagBPosition { get; }
}
