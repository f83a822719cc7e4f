namespace Duskroll.Crates;

/// <summary>The pack that is filled by battle score.</summary>
public interface IBattlePackManager
{
    bool HasLoaded { get; }

    BattlePack CurrentPack { get; }

    /// <summary>Points of the last battle; -1 when the pack was already full.</summary>
    int PointsDiff { get; set; }

    readonly record struct BattlePack(bool IsFull, int PointsAccumulated, int PointsToOpen);
}
