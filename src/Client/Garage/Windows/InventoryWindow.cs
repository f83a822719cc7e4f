using System.Collections;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Tracking;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Garage.Windows;

/// <summary>Equipment for the next battle: slots above, and all available items below.</summary>
public sealed partial class InventoryWindow : StageWindow
{
    private List<LoadoutItem> _items = [];
    private object? _chosen;

    /// <summary>The item that was just used up: its details stay visible until another one is selected.</summary>
    private LoadoutItem? _used;

    /// <summary>Index of the slot for the selected item.</summary>
    private int _slot;

    private enum InventoryTab { PowerUps, Ammo, Customizations, Energies }

    private InventoryTab CurrentTab => (InventoryTab)_tabs.Open;

    private LoadoutItem? Chosen => _items.Find(item => item.Data == _chosen) ?? (_used?.Data == _chosen ? _used : null);

    /// <summary>Opens the tab with an item to use, otherwise the power-up cards, also when only those are new. Other tabs with news have a
    /// badge until they are opened.</summary>
    public void ShowWhatWaits(int newCards = 0, bool hasNewItems = false)
    {
        var waiting = App.UserProfile is { } profile ? profile.ConsumableInventory.Where(profile.CanUse).ToList() : [];
        if (waiting.MaxBy(static item => TabOf(item)) is { } item && (newCards == 0 || hasNewItems))
            ShowConsumable(item);
        else
            ShowCards();
        for (var i = 0; i < _tabs.Tabs.Count; i++)
        {
            var tab = (InventoryTab)i;
            _tabs.Tabs[i].Badge.Count = tab == CurrentTab ? 0
                : tab == InventoryTab.PowerUps ? newCards
                : hasNewItems ? waiting.Count(item => TabOf(item) == tab)
                : 0;
        }
    }

    public void ShowCards() => _tabs.Open = (int)InventoryTab.PowerUps;

    public void ShowAmmo() => _tabs.Open = (int)InventoryTab.Ammo;

    public bool IsShown(UserProfile.InventoryItem item) => _chosen == item;

    /// <summary>Selects an item that can be used.</summary>
    public void ShowConsumable(UserProfile.InventoryItem item)
    {
        _tabs.Open = (int)TabOf(item);
        (_chosen, _slot) = (item, -1);
        Refresh();
    }

    protected override void Refresh(LocalProfile profile)
    {
        _items = FindItems(profile);
        if (Chosen == null)
            Choose(profile, _items.Find(item => item is { Count: > 0, IsEquipped: false }) ?? _items.FirstOrDefault());
        else if (_slot < 0)
            // A card has no slot while the player has none of it, and may have been bought since.
            Choose(profile, Chosen);
        _tiles.Show(_items, (tile, item) =>
        {
            tile.Show(item, item.Data == _chosen);
            tile.Clicked = () => Choose(item);
        });
        _empty.Active = _items.Count == 0;
        _frame.Bar.ShowSubject(
            profile.EquippedTank?.Title ?? "",
            profile.EquippedTank is { } tank ? $"{Texts.Tier.GetLocalized($"{tank.Tier}")} · {tank.Data.Kind}" : "");
        ShowSlots(profile);
        ShowChosen(profile);
        ShowStage(profile);
    }

    private static InventoryTab TabOf(UserProfile.InventoryItem item) =>
        item.type == UserProfile.InventoryItem.ConsumableType.UnlimitedEnergy ? InventoryTab.Energies : InventoryTab.Customizations;

    private List<LoadoutItem> FindItems(LocalProfile profile) => [.. CurrentTab switch
    {
        InventoryTab.PowerUps => LoadoutItem.OfCards(profile),
        InventoryTab.Ammo => LoadoutItem.OfAmmo(profile),
        InventoryTab.Energies => LoadoutItem.OfFuel(profile),
        _ => LoadoutItem.OfCustoms(profile, UserProfile.InventoryItem.ConsumableType.Pattern)
            .Concat(LoadoutItem.OfCustoms(profile, UserProfile.InventoryItem.ConsumableType.Decal))
            .OrderBy(static item => item.Data is TankCustomsData.Item),
    }];

    private void OpenTab(int tab)
    {
        _tabs.Tabs[tab].Badge.Count = 0;
        // The slots of another tab are other ones.
        (_used, _slot) = (null, -1);
        // Ends the preview of paint.
        Garage?.SpawnCurrent();
        Refresh();
    }

    private void Choose(LoadoutItem item)
    {
        if (item.Data is PowerUpCardData card && !item.IsLocked)
            Analytics.InventoryItemClicked(card);
        else if (item.Data is UserProfile.InventoryItem consumable)
            Analytics.InventoryItemClicked(consumable);
        if (App.UserProfile is { } profile)
            Choose(profile, item);
        Refresh();
    }

    private void Choose(LocalProfile profile, LoadoutItem? item)
    {
        _chosen = item?.Data;
        _slot = _chosen switch
        {
            PowerUpCardData card => profile.SuggestSlot(card, _slot),
            AmmoData ammo => profile.SuggestSlot(ammo, _slot),
            _ => -1,
        };
    }

    /// <summary>Selects a slot and opens its tab.</summary>
    private void ChooseSlot(InventoryTab tab, int slot, object? content)
    {
        _tabs.Open = (int)tab;
        if (content != null)
            _chosen = content;
        _slot = slot;
        Refresh();
    }

    private void Carry(LoadoutItem item, PointerEvent pointer)
    {
        if (_chosen != item.Data)
            Choose(item);
        (_carried.Picture, _carried.Active) = (item.Picture, true);
        _carried.Position = Placement.ToLocal(pointer.Position) - Rect.Centre;
    }

    /// <summary>Equips the dragged item if it was dropped on a slot.</summary>
    private void Drop(LoadoutItem item, PointerEvent pointer)
    {
        _carried.Active = false;
        Widget[] places = item.Data is AmmoData ? [.. _ammo] : [.. _cards];
        var slot = Array.FindIndex(places, place => place.Placement.Contains(pointer.Position));
        if (slot < 0 || App.UserProfile is not { } profile)
            return;
        var content = item.Data is AmmoData
            ? profile.EquippedAmmoDatas?.ElementAtOrDefault(slot)?.Data
            : (object?)profile.BattleDeck?.ElementAtOrDefault(slot);
        if (content == item.Data)
            return;
        _slot = slot;
        UseChosen(isCarried: true);
    }

    private IEnumerator? Press() => UseChosen(isCarried: false);

    private IEnumerator? UseChosen(bool isCarried)
    {
        if (Chosen?.Way is { } way)
        {
            way.Go();
            return null;
        }
        var profile = App.UserProfile!;
        switch (_chosen)
        {
            case PowerUpCardData card when _slot >= 0 && profile.CountHeld(card) > 0:
                Exchange(card, profile.BattleDeck?[_slot], _cards[_slot], isCarried);
                profile.EquipCard(card, _slot);
                SelectNext(profile, profile.BattleDeck![_slot] == null ? _slot : profile.BattleDeck.IndexOf(null));
                return null;
            case AmmoData ammo when profile.CountHeld(ammo) > 0:
                Exchange(ammo, profile.EquippedAmmoDatas?.ElementAtOrDefault(_slot)?.Data, _ammo[_slot], isCarried);
                profile.EquipAmmo(ammo, _slot);
                SelectNext(profile, profile.EquippedAmmoDatas![_slot] == null ? _slot : profile.EquippedAmmoDatas.IndexOf(null));
                return null;
            case UserProfile.InventoryItem item:
                _used = Chosen;
                Consumables.Use(profile, item);
                return null;
            case TankPatternData.Item pattern:
                profile.EquippedPattern = pattern;
                return null;
            case TankDecalData.Item decal:
                profile.EquippedDecal = decal;
                return null;
            case AmmoData ammo when BuyAmmoPopup.Open(ammo):
                return null;
            case PowerUpCardData card when App.PowerupShopManager.Sells(card.CreateItem()):
                StoreWindow.OpenCards();
                return null;
            default:
                StoreWindow.Open(_chosen is AmmoData ? PackItemData.PackCategory.Ammo : PackItemData.PackCategory.ChestPack);
                return null;
        }
    }

    /// <summary>Animates the exchange: the former item flies back to its tile, and the new one to the slot, unless the player has dragged
    /// it there.</summary>
    private void Exchange(object chosen, object? former, Widget place, bool isCarried)
    {
        if (former != null)
            Fly(former, tile => (place, tile));
        if (former != chosen && !isCarried)
            Fly(chosen, tile => (tile, place));

        void Fly(object thing, Func<Widget, (Widget From, Widget To)> way)
        {
            var index = _items.FindIndex(item => item.Data == thing);
            if (index < 0 || _items[index].Picture is not { } picture)
                return;
            var (from, to) = way(_tiles[index]);
            FlyingGain.Show(from, picture, count: 1, to);
        }
    }

    /// <summary>Selects the next empty slot, and another item if the last one is used up. After an item was taken out,
    /// <paramref name="empty"/> is its own slot.</summary>
    private void SelectNext(LocalProfile profile, int empty)
    {
        App.GarageAudio?.PlaySelectTank();
        _items = FindItems(profile);
        var before = _chosen;
        if (Chosen is { IsEquipped: true } spent && (spent.Count == 0 || spent.Data is AmmoData))
            Choose(profile, (empty < 0 ? null : _items.Find(static item => item is { CanGoAlong: true, IsEquipped: false })) ?? spent);
        else if (empty >= 0)
            _slot = empty;
        Refresh();
        // The button says the same as before: the second press of a double click would equip the next item, too.
        if (_chosen != before)
            _button.IgnorePresses(_button.ReadTime);
    }
}
