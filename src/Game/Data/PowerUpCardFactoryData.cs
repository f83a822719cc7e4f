/*
 * Grants a configured number of copies of one card, packed as an InventoryPack. The card may be
 * unset, which the title tolerates but granting does not.
 */
using Duskroll.Garage;
using Duskroll.Shop;

namespace Duskroll.Data;

/// <summary>Grants an amount of one power-up card.</summary>
public sealed class PowerUpCardFactoryData : ClaimableFactoryData, IOverridable, ITitled
{
    private Tunable<PowerUpCardData?> _powerUpCardData;
    private Tunable<int> _amount;

    public PowerUpCardData? PowerUpCardData
    {
        get => _powerUpCardData.Value;
        set => _powerUpCardData.Value = value;
    }

    public int Amount
    {
        get => _amount.Value;
        set => _amount.Value = value;
    }

    public string Title => PowerUpCardData?.Title ?? "";

    public override IEnumerable<Store.IClaimable> GetClaimables()
    {
        // Runs only on enumeration, so a missing card isn't noticed when GetClaimables is called.
        yield return new InventoryPack(Required(PowerUpCardData), Amount);
    }

    public sealed class InventoryPack(PowerUpCardData card, int amount) : Inventory.IItemCard, Store.IClaimable
    {
        private readonly PowerUpCardData.Item _item = card.CreateItem();
        /// <summary>
        /// Fixed when the pack is created, so later changes to the factory's Amount don't affect
        /// it.
        /// </summary>
        private readonly int _amount = amount;

        public Inventory.IItem Item => _item;

        public int Amount => _amount;
    }
}
