/*
 * Describes a grant of energy and hands it out as a claimable. GetClaimables yields one Item,
 * which exposes the factory's EnergyChange as a change to the player's profile.
 */
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Data;

/// <summary>Grants energy.</summary>
public sealed class EnergyFactoryData : ClaimableFactoryData, IItemData<EnergyFactoryData, EnergyFactoryData.Item>, IOverridable
{
    private Tunable<LocalProfile.EnergyChange> _energyChange;

    public LocalProfile.EnergyChange EnergyChange
    {
        get => _energyChange.Value;
        set => _energyChange.Value = value;
    }

    public Item CreateItem() => new(this);

    public override IEnumerable<Store.IClaimable> GetClaimables()
    {
        // Each enumeration makes a new item, but all of them share this factory's values.
        yield return CreateItem();
    }

    /// <summary>Reads its values from the factory on access, so that overrides apply.</summary>
    public sealed class Item(EnergyFactoryData data) : IDataItem<EnergyFactoryData, Item>, Store.IClaimable, LocalProfile.IEnergyChange
    {
        public EnergyFactoryData Data { get; } = data;

        /// <summary>
        /// This and Energy go through the same EnergyChange, so replacing that value changes both
        /// for existing items.
        /// </summary>
        public bool MaxOut => Data.EnergyChange.MaxOut;

        public int Energy => Data.EnergyChange.Energy;

        public override string ToString() => $"{Data.Name} ({nameof(Item)})";
    }
}
