namespace Duskroll.Data;

/// <summary>The definition of an item.</summary>
public interface IItemData<TItemData, TDataItem>
{
    TDataItem CreateItem();
}
