namespace Duskroll.Data;

/// A record that items are made from.
public interface IItemData<TItemData, TDataItem>
{
    TDataItem CreateItem();
}
