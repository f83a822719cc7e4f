namespace Duskroll.Players.Records;

/// <summary>Answer to a purchase.</summary>
public sealed class Order
{
    public UniqueId orderId;
    public ChestRewards? chestRewards;
    public List<ChestRewards>? chests;
}
