/*
 * Turns an ammo record and an amount into one claimable pack for the inventory. GetClaimables
 * reads both values when it is enumerated, and the pack keeps them, so later changes to the
 * factory don't reach packs already made.
 */
using Duskroll.Garage;
using Duskroll.Shop;

namespace Duskroll.Data;

/// <summary>Grants an amount of one kind of ammo.</summary>
public sealed class AmmoFactoryData : ClaimableFactoryData, IOverridable
{
    private Tunable<AmmoData?> _ammo;
    private Tunable<int> _amount;

    public AmmoData? Ammo
    {
        get => _ammo.Value;
        set => _ammo.Value = value;
    }

    public int Amount
    {
        get => _amount.Value;
        set => _amount.Value = value;
    }

    public override IEnumerable<Store.IClaimable> GetClaimables()
    {
        // As this is an iterator, a missing ammo throws on enumeration, not when GetClaimables is
        // called.
        yield return new InventoryPack(Required(Ammo), Amount);
    }

    public sealed class InventoryPack(AmmoData ammo, int amount) : Inventory.IItemPack, Store.IClaimable
    {
        private readonly AmmoData.Item _item = ammo.CreateItem();
        private readonly int _amount = amount;

        public Inventory.IItem Item => _item;

        public int Amount => _amount;
    }
}
