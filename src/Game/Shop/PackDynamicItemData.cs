/*
 * Sells a pack whose contents are known only at the moment of sale. CreateDynamicItem injects the
 * profile changes into the dynamic factories and then creates an item, which collects their
 * claimables while it is constructed, so the injection must come first. The inherited creation
 * methods throw because they have no changes to inject.
 */
using Duskroll.Data;
using Duskroll.Players;

namespace Duskroll.Shop;

/// <summary>A pack whose contents are set when it is sold, such as the savings of a piggy bank.</summary>
[RecordFolder("packs/dynamic")]
public sealed class PackDynamicItemData : PackItemData
{
    private List<ClaimableFactoryInjectableData> _dynamicClaimablesFactories = [];

    [Unused]
    public IReadOnlyList<ClaimableFactoryInjectableData> DynamicClaimablesFactories => _dynamicClaimablesFactories;

    public override BuyablePackData.Item CreateItem() => throw NeedsChanges();

    public override Item CreatePackItem() => throw NeedsChanges();

    public override DiscountItem CreateDiscountItem(Item original, bool isVipDiscount) => throw NeedsChanges();

    /// <summary>Creates an item with these contents, one for each dynamic factory.</summary>
    public DynamicItem CreateDynamicItem(params LocalProfile.IProfileChange[]? changes)
    {
        // Calling without arguments passes an empty array, which is rejected just like null.
        if (changes is not { Length: > 0 })
            throw new ArgumentException("PackDynamicItemData.Item.CreateItem needs a not null argument changes", nameof(changes));
        if (changes.Length != _dynamicClaimablesFactories.Count)
            throw new ArgumentException(
                "PackDynamicItemData.Item.CreateItem needs the same amount of args as in _dynamicClaimablesFactories", nameof(changes));
        foreach (var factory in _dynamicClaimablesFactories)
        {
            // Changes are matched by type, not by position, so their order is free unless several
            // suit the same factory: then the first one wins.
            if (Array.Find(changes, factory.GetInjectDataType.IsInstanceOfType) is { } change)
                factory.InjectData(change);
        }
        return new DynamicItem(this);
    }

    private static NotSupportedException NeedsChanges() => new("PackDynamicItemData.Item should be created with parameters");

    /// <summary>The server must confirm its contents before the payment.</summary>
    public sealed class DynamicItem(PackDynamicItemData data) : Item(data), Store.IAckable
    {
        /// <summary>
        /// Collected once into a list, so repeated reads of Claimables return the same dynamic
        /// contents, placed after the fixed ones.
        /// </summary>
        private readonly List<Store.IClaimable> _dynamicClaimables =
            [.. data._dynamicClaimablesFactories.SelectMany(factory => factory.GetClaimables())];

        [Unused]
        public new PackDynamicItemData Data { get; } = data;

        public override IEnumerable<Store.IClaimable> Claimables => base.Claimables.Concat(_dynamicClaimables);

        public bool Acked { get; set; }
    }
}
