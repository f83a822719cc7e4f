using Duskroll.Garage;
using Duskroll.Shop;

namespace Duskroll.Data;

/// Grants an amount of one ammo.
public sealed class AmmoFactoryData : ClaimableFactoryData, IOverridable
{
    private AmmoData? _ammo;
    private int _amount;
    [NonSerialized]
    private Overrides _overrides;

    public AmmoData? Ammo
    {
        get => _overrides.Ammo ?? _ammo;
        set => _overrides.Ammo = value;
    }

    public int Amount
    {
        get => _overrides.Amount ?? _amount;
        set => _overrides.Amount = value;
    }

    public override IEnumerable<Store.IClaimable> GetClaimables()
    {
        yield return new InventoryPack(Required(Ammo), Amount);
    }

    public struct Overrides
    {
        public AmmoData? Ammo;
        public int? Amount;
    }

    public sealed class InventoryPack(AmmoData ammo, int amount) : Inventory.IItemPack, Store.IClaimable
    {
        private readonly AmmoData.Item _item = ammo.CreateItem();
        private readonly int _amount = amount;

        public Inventory.IItem Item => _item;

        public int Amount => _amount;
    }
}
