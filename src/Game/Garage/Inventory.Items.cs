namespace Duskroll.Garage;

public sealed partial class Inventory
{
    public interface IItem
    {
        /// <summary>Maximum amount per inventory.</summary>
        int Limit { get; }
    }

    /// <summary>An amount of an item, as rewards grant it.</summary>
    public interface IItemPack
    {
        IItem Item { get; }

        int Amount { get; }
    }

    /// <summary>An amount of a power-up card.</summary>
    public interface IItemCard
    {
        IItem Item { get; }

        int Amount { get; }
    }

    /// <summary>Decides which items share an inventory entry.</summary>
    public interface IItemComparer : IEqualityComparer<IItem>;
}
