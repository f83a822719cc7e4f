using Duskroll.Events;
using Duskroll.Shop;

namespace Duskroll.Players;

/// <summary>Remembers for which categories of packs a discount activity is active.</summary>
internal sealed class RunningDiscounts
{
    private static readonly PackItemData.PackCategory[] _categories =
    [
        PackItemData.PackCategory.HardCurrency,
        PackItemData.PackCategory.SoftCurrency,
        PackItemData.PackCategory.ChestPack,
        PackItemData.PackCategory.Ammo,
    ];

    private readonly Dictionary<PackItemData.PackCategory, bool> _isActive = [];

    public bool Has(PackItemData.PackCategory category) => _isActive.GetValueOrDefault(category);

    /// <summary>Updates the state. Returns true when an activity has started or ended, and on the first call.</summary>
    public bool Update()
    {
        var changed = false;
        foreach (var category in _categories)
        {
            var isActive = App.ActivityData.IsDiscountActiveByCategory(category);
            changed |= !_isActive.TryGetValue(category, out var wasActive) || wasActive != isActive;
            _isActive[category] = isActive;
        }
        return changed;
    }
}
