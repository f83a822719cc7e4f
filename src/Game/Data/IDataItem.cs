namespace Duskroll.Data;

/// <summary>What a player owns, buys or is granted: an item made from a record.</summary>
public interface IDataItem<TItemData, TDataItem>
{
    TItemData Data { get; }
}
