namespace Duskroll.Data;

/// What a player owns, buys or is granted: an item made from a record.
public interface IDataItem<TItemData, TDataItem>
{
    TItemData Data { get; }
}
