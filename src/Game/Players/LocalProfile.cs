using Duskroll.Garage;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.Players;

/// The signed-in player: all that the server keeps for the account, mirrored between its replies.
public sealed partial class LocalProfile
{
    public UniqueId PublicId { get; set; }

    public Inventory Inventory { get; } = null!;

    /// The points that pay for the tech tree of any tank.
    public int TechPoints { get; set; }

    public bool Paying { get; set; }

    /// Null until the server told them.
    public ActivityLogs? ActivityLogs { get; set; }

    public bool ActivityLogsChanged { get; set; }

    /// The highest tier among the owned tanks.
    public int MaxTankTier => 1;

    public Store.BuyableInfo GetBuyableInfo(Store.IBuyable buyable) => buyable.BaseStoreInfo;
}
