using Duskroll.Data;

namespace Duskroll.Garage;

/// <summary>Finds items by the record from which they were created.</summary>
public static class DataItemExtensions
{
    public static IEnumerable<TDataItem> OfData<TItem, TItemData, TDataItem>(
        this IEnumerable<TItem> items, IItemData<TItemData, TDataItem> itemData)
        where TItemData : class
        where TDataItem : IDataItem<TItemData, TDataItem> =>
        items.OfType<TDataItem>().Where(item => ReferenceEquals(item.Data, itemData));

    [Unused]
    public static TDataItem FirstOrDefault<TItem, TItemData, TDataItem>(
        this IEnumerable<TItem> items, IItemData<TItemData, TDataItem> itemData, TDataItem defaultValue)
        where TItemData : class
        where TDataItem : IDataItem<TItemData, TDataItem> =>
        items.OfData(itemData).FirstOrDefault(defaultValue);

    /// <summary>The first item of the record, or a new one that isn't in any inventory.</summary>
    public static TDataItem FirstOrCreate<TItem, TItemData, TDataItem>(
        this IEnumerable<TItem> items, IItemData<TItemData, TDataItem> itemData)
        where TItemData : class
        where TDataItem : IDataItem<TItemData, TDataItem>
    {
        foreach (var item in items.OfData(itemData))
            return item;
        return itemData.CreateItem();
    }
}
