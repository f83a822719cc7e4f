/*
 * Makes patterns a kind of customs record with items of their own.
 */
using Duskroll.Data;

namespace Duskroll.Garage;

[RecordFolder("patterns")]
public sealed class TankPatternData : TankCustomsData
{
    public override TankCustomsData.Item CreateItem() => CreatePatternItem();

    public Item CreatePatternItem() => new(this);

    public new sealed class Item(TankPatternData data) : TankCustomsData.Item(data), IDataItem<TankPatternData, Item>
    {
        /// <summary>
        /// Same record as the base Data, typed as a pattern.
        /// </summary>
        public new TankPatternData Data { get; } = data;
    }
}
