/*
 * Turns the running multi-pack activity into a Sale: a title, the total price with and without the
 * discount, and up to three example packs. Make returns null when the activity has no expiry date
 * or no tank, so callers must check the result. DescribeTotal calls Sum twice, for the present and
 * the earlier prices, and Sum settles on dollars or gold for the whole set.
 */
using Duskroll.Events;
using Duskroll.Shop;
using Duskroll.Shop.Windows;

namespace Duskroll.Offers.Windows;

/// <summary>Announces a set of packs.</summary>
public static class SaleOfSet
{
    public static Sale? Make()
    {
        var activity = App.ActivityData.multiPacksActivity;
        if (activity.GetExpiredDate() is not { } end || activity.ExcludeTank is not { } tank)
            return null;
        var packs = activity.Packs.OfType<PackItemData>().Select(static pack => pack.CreatePackItem()).ToList();
        // The first pack's percentage stands for the whole set, and a set without packs gives 0.
        return new(
            tank.Title, DescribeTotal(packs),
            (packs.FirstOrDefault()?.PercentageOff ?? 0) / 100f, end, static () => App.ActivityData.IsMultiPacksActivityAvailable,
            Texts.SeeParts, static _ => MultiPacksActivityPopup.Open())
        {
            Examples = [.. packs.Select(static pack => new SaleExample(pack.Sprite, pack.OriginalTitle, OfferPrice.Of(pack))).Take(3)],
            Thing = _ => PackModels.MakeTank(tank),
        };
    }

    /// <summary>Describes the total price of a set of packs, with and without the discount.</summary>
    public static string DescribeTotal(List<PackItemData.Item> packs) => Texts.AllParts.GetLocalized(
        Sum(packs, static price => price.Price, static product => 1),
        Sum(packs, static price => price.Before ?? price.Price, OldPart));

    /// <summary>Total price of the packs, in the currency in which they are sold.</summary>
    private static string Sum(List<PackItemData.Item> packs, Func<OfferPrice, int> inGold, Func<PackItemData.Item, decimal> part) =>
        packs.TrueForAll(static pack => App.Store.GetSellingCurrency(pack) == Store.Currency.Iap)
            ? FormattableString.Invariant($"US${packs.Sum(pack => pack.StoreInfo.IapId!.ExpectedPriceDollars / part(pack)):0.00}")
            : Texts.SumOfGold.GetLocalized($"{packs.Sum(pack => inGold(OfferPrice.Of(pack))):N0}");

    /// <summary>
    /// Sum divides the dollar price by this to recover the earlier one: 20 percent off gives 0.8,
    /// so $8 becomes $10. Percentages outside 1 to 99 give 1, which also keeps 100 from causing a
    /// division by zero.
    /// </summary>
    private static decimal OldPart(PackItemData.Item pack) => pack.PercentageOff is > 0 and < 100 ? 1 - (pack.PercentageOff / 100m) : 1;
}
