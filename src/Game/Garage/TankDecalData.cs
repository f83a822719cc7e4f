/*
 * Makes decals a kind of customs record with items of their own.
 */
using Duskroll.Data;

namespace Duskroll.Garage;

[RecordFolder("decals")]
public sealed class TankDecalData : TankCustomsData
{
    public override TankCustomsData.Item CreateItem() => CreateDecalItem();

    public Item CreateDecalItem() => new(this);

    public new sealed class Item(TankDecalData data) : TankCustomsData.Item(data), IDataItem<TankDecalData, Item>
    {
        /// <summary>
        /// Same record as the base Data, typed as a decal.
        /// </summary>
        public new TankDecalData Data { get; } = data;
    }
}
