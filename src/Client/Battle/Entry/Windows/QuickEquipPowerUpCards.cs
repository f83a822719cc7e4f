/*
 * Switches one equipment window between three lists: cards, patterns and decals. The grid state
 * decides the title, the listed items, the highlighted tile and the target of the button for more.
 * Changing the state alone redraws nothing, so each switch within the open window ends in Refresh,
 * directly or through SetUp. Pressing a slot leads back to the cards, and pressing a paint tile
 * opens its list.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Garage;
using Duskroll.Garage.Windows;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop.Windows;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;
using static Duskroll.Players.Records.UserProfile.InventoryItem;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>Equips power-up cards, and the tank's pattern and decal.</summary>
public sealed class QuickEquipPowerUpCards : QuickEquip
{
    private readonly Panel _line = new(new PanelStyle(Look.Line)) { Size = new(2, 170) };
    private readonly CardTile _patternCard = new(height: 196);
    private readonly CardTile _decalCard = new(height: 196);

    private State _gridState;

    public enum State
    {
        PowerUps,
        Patterns,
        Decals,
    }

    protected override string Title => _gridState == State.PowerUps ? Texts.Cards : Texts.Paint;

    /// <summary>
    /// False while paint is listed: the base window then highlights no slot and marks no item as
    /// being in the selected slot.
    /// </summary>
    protected override bool FillsSlots => _gridState == State.PowerUps;

    protected override IReadOnlyList<Widget> OtherSlots => [_line, _patternCard, _decalCard];

    public void PatternSelected() => ShowCustoms(State.Patterns);

    public void DecalSelected() => ShowCustoms(State.Decals);

    public override void Show()
    {
        // Set before the base call, so that the window opens with cards even if it was closed on a
        // paint list.
        _gridState = State.PowerUps;
        base.Show();
    }

    protected override void Refresh(LocalProfile profile)
    {
        base.Refresh(profile);
        // The divider and both paint tiles stay hidden until the profile has customs unlocked.
        _line.Active = profile.UnlockedCustoms;
        ShowWorn(_patternCard, profile.EquippedPattern?.Data.Thumbnail, State.Patterns, PatternSelected);
        ShowWorn(_decalCard, profile.EquippedDecal?.Data.Thumbnail, State.Decals, DecalSelected);
        GetMore.Text = _gridState switch { State.PowerUps => Texts.MoreCards, State.Patterns => Texts.MorePatterns, _ => Texts.MoreDecals };
        // Cards are sold in the store, while patterns and decals share one customs screen.
        GetMore.Clicked = _gridState == State.PowerUps ? StoreWindow.OpenCards : static () => App.ScreenManager?.OpenCustoms();

        void ShowWorn(CardTile tile, Picture? picture, State state, Action pressed)
        {
            (tile.Picture, tile.IsChosen, tile.Clicked) = (picture, _gridState == state, pressed);
            tile.Active = profile.UnlockedCustoms;
        }
    }

    protected override IEnumerable<LoadoutItem> GetItems(LocalProfile profile) => _gridState switch
    {
        State.PowerUps => LoadoutItem.OfCards(profile),
        State.Patterns => LoadoutItem.OfCustoms(profile, ConsumableType.Pattern),
        _ => LoadoutItem.OfCustoms(profile, ConsumableType.Decal),
    };

    protected override Picture? GetPicture(LocalProfile profile, int slot) => profile.BattleDeck?.ElementAtOrDefault(slot)?.Thumbnail;

    /// <summary>
    /// An empty slot yields null, which equals no listed card.
    /// </summary>
    protected override bool IsIn(LocalProfile profile, LoadoutItem item, int slot) =>
        profile.BattleDeck?.ElementAtOrDefault(slot) == item.Data;

    protected override void ChangeSlot(int slot)
    {
        // Remembered before the state changes, because FillsSlots is true afterwards. Otherwise,
        // pressing slot 1 in the patterns list while slot 1 is still selected would count as a
        // second press and close the window.
        var wereCustoms = _gridState != State.PowerUps;
        _gridState = State.PowerUps;
        if (wereCustoms)
            SetUp(slot);
        else
            base.ChangeSlot(slot);
    }

    protected override void Selected(LocalProfile profile, LoadoutItem item)
    {
        switch (item.Data)
        {
            // Without free copies a card can only be removed.
            case PowerUpCardData card when profile.CountFree(card) <= 0 && !IsIn(profile, item, Slot):
                // Reached when no copy is free and the card isn't in the selected slot. Held
                // copies are then all in use; without any held, none are left.
                App.ShowMessage(profile.CountHeld(card) > 0 ? Texts.AllAlong : Texts.NoneLeft);
                break;
            case PowerUpCardData card:
                profile.EquipCard(card, Slot);
                // IndexOf gives -1 for a full deck, on which GoOn closes the window. If the press
                // took the card out, GoOn finds the slot empty and keeps it selected.
                GoOn(profile, profile.BattleDeck!.IndexOf(null));
                break;
            case UserProfile.InventoryItem consumable:
                Consumables.Use(profile, consumable);
                break;
            // Paint has no numbered slot, so neither paint case calls GoOn.
            case TankPatternData.Item pattern:
                profile.EquippedPattern = pattern;
                break;
            case TankDecalData.Item decal:
                profile.EquippedDecal = decal;
                break;
        }
    }

    /// <summary>Pressing the open type again closes the window, like a slot.</summary>
    private void ShowCustoms(State state)
    {
        if (_gridState == state)
        {
            Back();
            return;
        }
        _gridState = state;
        Refresh();
    }
}
