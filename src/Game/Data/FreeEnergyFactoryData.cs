/*
 * Describes a grant of free energy for a duration and hands it out as a claimable. GetClaimables
 * yields one Item, which passes the factory's duration on as a change to the player's profile.
 */
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Data;

/// <summary>Grants a period in which battles cost no energy.</summary>
public sealed class FreeEnergyFactoryData
    : ClaimableFactoryData, IItemData<FreeEnergyFactoryData, FreeEnergyFactoryData.Item>, IOverridable, ITitled
{
    private LocalizationKey? _title;
    private Tunable<LocalProfile.FreeEnergyChange> _freeEnergyChange;

    public LocalProfile.FreeEnergyChange FreeEnergyChange
    {
        get => _freeEnergyChange.Value;
        set => _freeEnergyChange.Value = value;
    }

    /// <summary>
    /// Days is the whole-day part of the duration, so 36 hours is shown as 1 and 12 hours as 0.
    /// Without a key the title is empty.
    /// </summary>
    public string Title => TextOf(_title, Number(FreeEnergyChange.Duration.Days));

    public Item CreateItem() => new(this);

    public override IEnumerable<Store.IClaimable> GetClaimables()
    {
        yield return CreateItem();
    }

    /// <summary>Reads its values from the factory on access, so that overrides apply.</summary>
    public sealed class Item(FreeEnergyFactoryData data)
        : IDataItem<FreeEnergyFactoryData, Item>, Store.IClaimable, LocalProfile.IFreeEnergyChange
    {
        public FreeEnergyFactoryData Data { get; } = data;

        /// <summary>
        /// The full duration, including the hours that the title leaves out.
        /// </summary>
        public TimeSpan Duration => Data.FreeEnergyChange.Duration;

        public override string ToString() => $"{Data.Name} ({nameof(Item)})";
    }
}
