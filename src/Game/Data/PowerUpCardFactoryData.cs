using Duskroll.Garage;
using Duskroll.Shop;

namespace Duskroll.Data;

/// Grants an amount of one power-up card.
public sealed class PowerUpCardFactoryData : ClaimableFactoryData, IOverridable, ITitled
{
    private PowerUpCardData? _powerUpCardData;
    private int _amount;
    [NonSerialized]
    private Overrides _overrides;

    public PowerUpCardData? PowerUpCardData
    {
        get => _overrides.PowerUpCardData ?? _powerUpCardData;
        set => _overrides.PowerUpCardData = value;
    }

    public int Amount
    {
        get => _overrides.Amount ?? _amount;
        set => _overrides.Amount = value;
    }

    public string Title => PowerUpCardData?.Title ?? "";

    public override IEnumerable<Store.IClaimable> GetClaimables()
    {
        yield return new InventoryPack(Required(PowerUpCardData), Amount);
    }

    public struct Overrides
    {
        public PowerUpCardData? PowerUpCardData;
        public int? Amount;
    }

    public sealed class InventoryPack(PowerUpCardData card, int amount) : Inventory.IItemCard, Store.IClaimable
    {
        private readonly PowerUpCardData.Item _item = card.CreateItem();
        private readonly int _amount = amount;

        public Inventory.IItem Item => _item;

        public int Amount => _amount;
    }
}
