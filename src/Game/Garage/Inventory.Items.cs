namespace Duskroll.Garage;

public sealed partial class Inventory
{
    public interface IItem
    {
        /// <summary>The most units of this item that an inventory holds.</summary>
        int Limit { get; }
    }

    /// <summary>Several units of one item, as a reward grants them.</summary>
    public interface IItemPack
    {
        IItem Item { get; }

        int Amount { get; }
    }

    /// <summary>Several units of one power-up card.</summary>
    public interface IItemCard
    {
        IItem Item { get; }

        int Amount { get; }
    }

    /// <summary>Tells which items are one entry of the inventory.</summary>
    public interface IItemComparer : IEqualityComparer<IItem>;
}
