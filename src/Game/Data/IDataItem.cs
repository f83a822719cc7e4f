namespace Duskroll.Data;

/// <summary>An item that a player can own or buy, created from its definition.</summary>
public interface IDataItem<TItemData, TDataItem>
{
    TItemData Data { get; }
}
