using Duskroll.Players.Records;

namespace Duskroll.Crates;

/// <summary>The window that shows what chests held. The index is the claimed reward's place among several, -1 for none.</summary>
public interface IChestRewardsPopup
{
    void Setup(ChestRewards rewards, ChestData? chest, int index);

    void Setup(Players.Records.Clans.ClanWarRewards rewards, int index);

    /// <summary>Puts the window on top of the current screen, when there is one.</summary>
    void Append();
}
