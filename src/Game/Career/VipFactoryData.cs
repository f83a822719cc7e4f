/*
 * Defines a claimable stretch of VIP time, and hands it out as an Item that refers back to this
 * record.
 */
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Career;

public sealed class VipFactoryData : ClaimableFactoryData, IItemData<VipFactoryData, VipFactoryData.Item>, IOverridable, ITitled
{
    private LocalizationKey? _title;
    private Tunable<LocalProfile.VipChange> _vipChange;

    public LocalProfile.VipChange VipChange
    {
        get => _vipChange.Value;
        set => _vipChange.Value = value;
    }

    /// <summary>
    /// Days is the whole-day part of the duration: 36 hours show as 1.
    /// </summary>
    public string Title => TextOf(_title, Number(VipChange.Duration.Days));

    public Item CreateItem() => new(this);

    public override IEnumerable<Store.IClaimable> GetClaimables()
    {
        yield return CreateItem();
    }

    public sealed class Item(VipFactoryData data) : IDataItem<VipFactoryData, Item>, Store.IClaimable, LocalProfile.IVipChange
    {
        public VipFactoryData Data { get; } = data;

        /// <summary>
        /// Read through the record on each call, so existing items follow a changed VipChange.
        /// </summary>
        public TimeSpan Duration => Data.VipChange.Duration;

        public override string ToString() => $"{Data.Name} ({nameof(Item)})";
    }
}
