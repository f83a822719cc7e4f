namespace Duskroll.Players.Records;

/// The answer to a purchase.
public sealed class Order
{
    public UniqueId orderId;
    public ChestRewards? chestRewards;
    public List<ChestRewards>? chests;
}
