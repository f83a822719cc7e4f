namespace Duskroll.Data;

/// <summary>A record that items are made from.</summary>
public interface IItemData<TItemData, TDataItem>
{
    TDataItem CreateItem();
}
