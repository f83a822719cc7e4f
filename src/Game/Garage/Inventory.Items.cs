namespace Duskroll.Garage;

public sealed partial class Inventory
{
    public interface IItem
    {
        /// The most units of this item that an inventory holds.
        int Limit { get; }
    }

    /// Several units of one item, as a reward grants them.
    public interface IItemPack
    {
        IItem Item { get; }

        int Amount { get; }
    }

    /// Several units of one power-up card.
    public interface IItemCard
    {
        IItem Item { get; }

        int Amount { get; }
    }

    /// Tells which items are one entry of the inventory.
    public interface IItemComparer : IEqualityComparer<IItem>;
}
