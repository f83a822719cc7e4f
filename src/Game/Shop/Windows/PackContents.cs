/*
 * Turns one content of a pack into the entries shown for it, chosen by its type. Of is an iterator
 * that yields two entries for currency with both gold and silver, and none for a type it does not
 * know or an item without a picture.
 */
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Ui;

namespace Duskroll.Shop.Windows;

/// What is in a pack, as players see it: a picture, how much, and the word for it.
public readonly record struct PackContents(Picture Picture, string Amount, string Word)
{
    public static IEnumerable<PackContents> Of(ClaimableFactoryData content)
    {
        switch (content)
        {
            case CurrencyFactoryData currency:
                // Two separate checks, not a choice: 500 gold with 0 silver gives one entry, 500
                // gold with 2,000 silver gives two.
                if (currency.HardCurrency > 0)
                    yield return new(Icons.Get("gold"), $"{currency.HardCurrency:N0}", Texts.Gold);
                if (currency.SoftCurrency > 0)
                    yield return new(Icons.Get("silver"), $"{currency.SoftCurrency:N0}", Texts.Silver);
                break;
            case VipFactoryData vip:
                // The format rounds to whole days, so 18 hours read as "1".
                yield return new(Icons.Get("time"), $"{vip.VipChange.Duration.TotalDays:0}", Texts.DaysOfVip);
                break;
            // The pattern also requires the thumbnail, here and in the cases below, so picture is
            // not null in the entry.
            case PowerUpCardFactoryData { PowerUpCardData: { Thumbnail: { } picture } card } cards:
                yield return new(picture, $"×{cards.Amount}", card.Title);
                break;
            case AmmoFactoryData { Ammo: { Thumbnail: { } picture } ammo } shells:
                yield return new(picture, $"×{shells.Amount}", ammo.Title);
                break;
            case TankCustomsFactoryData { TankCustomsData: { Thumbnail: { } picture } custom }:
                yield return new(picture, Texts.Days.GetLocalized($"{custom.Duration.TotalDays:0}"), custom.Title);
                break;
            case TankFactoryData { Info.TankData: { Thumbnail: { } picture } tank }:
                yield return new(picture, tank.Title, Texts.Tank);
                break;
            // This content carries no amount that is read here, so it counts as a single crate.
            case ChestFactoryData { ChestData: { Thumbnail: { } picture } crate }:
                yield return new(picture, "×1", crate.Title);
                break;
        }
    }
}
