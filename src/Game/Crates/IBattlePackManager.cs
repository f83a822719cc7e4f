namespace Duskroll.Crates;

/// The pack that the points of battles fill.
public interface IBattlePackManager
{
    bool HasLoaded { get; }

    BattlePack CurrentPack { get; }

    /// What the last battle adds; -1 when the pack was full.
    int PointsDiff { get; set; }

    readonly record struct BattlePack(bool IsFull, int PointsAccumulated, int PointsToOpen);
}
