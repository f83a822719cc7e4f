using Duskroll.Players.Records;

namespace Duskroll.Crates;

/// <summary>The window with a crate's contents. The index identifies the claimed reward among several; -1 for none.</summary>
public interface IChestRewardsPopup
{
    void Setup(ChestRewards rewards, ChestData? chest, int index);

    void Setup(Players.Records.Clans.ClanWarRewards rewards, int index);

    /// <summary>Shows the window on top of the current screen, if there is one.</summary>
    void Append();
}
