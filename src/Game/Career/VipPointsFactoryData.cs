/*
 * Supplies a configurable VIP point change as something to claim: GetClaimables yields a single
 * item, built anew by CreateItem for each enumeration.
 */
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Career;

public sealed class VipPointsFactoryData : ClaimableFactoryData, IItemData<VipPointsFactoryData, VipPointsFactoryData.Item>, IOverridable
{
    private Tunable<LocalProfile.VipPointsChange> _vipPointsChange;

    public LocalProfile.VipPointsChange VipPointsChange
    {
        get => _vipPointsChange.Value;
        set => _vipPointsChange.Value = value;
    }

    public Item CreateItem() => new(this);

    public override IEnumerable<Store.IClaimable> GetClaimables()
    {
        yield return CreateItem();
    }

    public sealed class Item(VipPointsFactoryData data)
        : IDataItem<VipPointsFactoryData, Item>, Store.IClaimable, LocalProfile.IVipPointsChange
    {
        public VipPointsFactoryData Data { get; } = data;

        /// <summary>
        /// Read through Data on each call instead of being stored, so items created earlier follow
        /// a later change of VipPointsChange.
        /// </summary>
        public int VipPoints => Data.VipPointsChange.VipPoints;
    }
}
