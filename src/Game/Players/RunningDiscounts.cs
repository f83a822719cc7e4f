using Duskroll.Events;
using Duskroll.Shop;

namespace Duskroll.Players;

/// <summary>For which kinds of packs a discount activity ran when it was last looked.</summary>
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

    /// <summary>Answers whether one started or ended since then; the first time, always.</summary>
    public bool Look()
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
