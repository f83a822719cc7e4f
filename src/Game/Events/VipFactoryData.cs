/*
 * Defines an item that grants a span of VIP time, which an override can replace. GetClaimables
 * yields one new Item per enumeration, and the Item holds no duration of its own.
 */
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Events;

/// Grants VIP time.
public sealed class VipFactoryData : ClaimableFactoryData, IItemData<VipFactoryData, VipFactoryData.Item>, IOverridable, ITitled
{
    private LocalizationKey? _title;
    private LocalProfile.VipChange _vipChange;
    [NonSerialized]
    private Overrides _overrides;

    public LocalProfile.VipChange VipChange
    {
        get => _overrides.VipChange ?? _vipChange;
        set => _overrides.VipChange = value;
    }

    /// <summary>
    /// Days is the whole-day part of the span: 36 hours count as 1, and less than a day as 0.
    /// </summary>
    public string Title => TextOf(_title, Number(VipChange.Duration.Days));

    public Item CreateItem() => new(this);

    public override IEnumerable<Store.IClaimable> GetClaimables()
    {
        yield return CreateItem();
    }

    public struct Overrides
    {
        public LocalProfile.VipChange? VipChange;
    }

    public sealed class Item(VipFactoryData data) : IDataItem<VipFactoryData, Item>, Store.IClaimable, LocalProfile.IVipChange
    {
        public VipFactoryData Data { get; } = data;

        /// <summary>
        /// Read through Data at each call, so a later override also changes items that already
        /// exist.
        /// </summary>
        public TimeSpan Duration => Data.VipChange.Duration;

        public override string ToString() => $"{Data.Name} ({nameof(Item)})";
    }
}
