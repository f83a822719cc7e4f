namespace Duskroll.Crates;

/// <summary>The pack that the points of battles fill.</summary>
public interface IBattlePackManager
{
    bool HasLoaded { get; }

    BattlePack CurrentPack { get; }

    /// <summary>What the last battle adds; -1 when the pack was full.</summary>
    int PointsDiff { get; set; }

    readonly record struct BattlePack(bool IsFull, int PointsAccumulated, int PointsToOpen);
}
