/*
 * Lets the player fill the ammunition slots from the list of ammunition, or leads to a purchase
 * when none of the pressed type is held. The base window draws slots and tiles and calls Selected
 * for a pressed item.
 */
using Duskroll.Data;
using Duskroll.Garage;
using Duskroll.Garage.Windows;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Shop.Windows;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>Equips ammunition. Equipping a type that is in another slot swaps the two.</summary>
public sealed class QuickEquipAmmoDatas : QuickEquip
{
    protected override string Title => Texts.Ammo;

    protected override void Refresh(LocalProfile profile)
    {
        base.Refresh(profile);
        (GetMore.Text, GetMore.Clicked) = (Texts.MoreAmmo, static () => StoreWindow.Open(PackItemData.PackCategory.Ammo));
    }

    /// <summary>
    /// The filter also guarantees that the cast in Selected succeeds.
    /// </summary>
    protected override IEnumerable<LoadoutItem> GetItems(LocalProfile profile) =>
        LoadoutItem.OfAmmo(profile).Where(item => item.Data is AmmoData);

    protected override Picture? GetPicture(LocalProfile profile, int slot) =>
        profile.EquippedAmmoDatas?.ElementAtOrDefault(slot)?.Data.Thumbnail;

    protected override bool IsIn(LocalProfile profile, LoadoutItem item, int slot) =>
        profile.EquippedAmmoDatas?.ElementAtOrDefault(slot)?.Data == item.Data;

    /// <summary>Ammunition that the player doesn't have is offered for sale.</summary>
    protected override void Selected(LocalProfile profile, LoadoutItem item)
    {
        var ammo = (AmmoData)item.Data;
        if (profile.CountHeld(ammo) == 0)
        {
            // The store opens when the purchase pop-up reports that it didn't.
            if (!BuyAmmoPopup.Open(ammo))
                StoreWindow.Open(PackItemData.PackCategory.Ammo);
            return;
        }
        profile.EquipAmmo(ammo, Slot);
        // With [A, null, B] the selection moves to slot 1. With no empty slot IndexOf gives -1,
        // and passing the current slot instead keeps GoOn from closing the window.
        GoOn(profile, profile.EquippedAmmoDatas!.IndexOf(null) is >= 0 and var empty ? empty : Slot);
    }
}
