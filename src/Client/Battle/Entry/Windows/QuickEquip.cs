using Duskroll.Engine.Interface;
using Duskroll.Garage.Windows;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>Changes the equipment of a battle without a visit to the garage: slots above, available items below. A press adds an item,
/// another press removes it.</summary>
public abstract class QuickEquip : ProfileWindow
{
    private readonly CardTile[] _slots = [.. Enumerable.Range(0, Profile.LoadoutSlots).Select(_ => new CardTile(height: 196))];
    private readonly Label _noItemsToShow = new(Look.Note) { Anchor = Anchor.Fill, Align = Anchor.Centre };
    private RowList<LoadoutTile> _tiles = null!;
    private WindowFrame _frame = null!;

    /// <summary>Index of the selected slot.</summary>
    public int Slot { get; private set; }

    /// <summary>The first item that can be added.</summary>
    public Widget? FirstFree { get; private set; }

    protected SmallButton GetMore { get; } = new("");

    protected abstract string Title { get; }

    /// <summary>Opens the window with the pressed slot selected.</summary>
    public static void Open<T>(int slot) where T : QuickEquip, new()
    {
        if (App.ScreenManager is not { } menus)
            return;
        var window = menus.Take<T>();
        menus.AppendWindow(window);
        window.SetUp(slot);
    }

    /// <summary>Selects the slot for the next item.</summary>
    public void SetUp(int slotClicked)
    {
        Slot = slotClicked;
        Refresh();
    }

    protected override void Build() => Children =
    [
        _frame = new WindowFrame(
            this,
            "",
            new HorizontalLayout
            {
                Height = 210, Spacing = 28, Align = Anchor.Centre, Stretch = false, Children = [.. _slots, .. OtherSlots],
            },
            new Divider { Height = 2 },
            new Widget
            {
                Grow = 1, Children =
                [
                    new ScrollView
                    {
                        Anchor = Anchor.Fill,
                        Content = _tiles = new RowList<LoadoutTile>(
                            static () => new LoadoutTile(isWide: true),
                            new GridLayout { CellSize = new(446, 136), Spacing = new(12, 8), Padding = new(7, 8) }),
                    },
                    _noItemsToShow,
                ],
            })
        {
            Size = new(1500, 960), FillsHeight = true, Actions = [GetMore],
        },
    ];

    /// <summary>Additional slots beside the usual three.</summary>
    protected virtual IReadOnlyList<Widget> OtherSlots => [];

    /// <summary>Whether the selected slot is one of the usual three.</summary>
    protected virtual bool FillsSlots => true;

    protected override void Refresh(LocalProfile profile)
    {
        _frame.Title = Title;
        for (var i = 0; i < Profile.LoadoutSlots; i++)
        {
            var slot = i;
            (_slots[i].Picture, _slots[i].IsChosen) = (GetPicture(profile, i), FillsSlots && Slot == i);
            _slots[i].Clicked = () => ChangeSlot(slot);
        }
        var items = GetItems(profile).ToList();
        _noItemsToShow.Text = items.Count == 0 ? Texts.NothingToShow : "";
        FirstFree = null;
        _tiles.Show(items, (tile, item) =>
        {
            if (FirstFree == null && item is { CanGoAlong: true, IsEquipped: false })
                FirstFree = tile;
            tile.Show(item, FillsSlots && IsIn(profile, item, Slot));
            tile.Interactable = !item.IsLocked;
            tile.Clicked = () => Press(item);
        });
    }

    protected abstract IEnumerable<LoadoutItem> GetItems(LocalProfile profile);

    protected abstract Picture? GetPicture(LocalProfile profile, int slot);

    protected abstract bool IsIn(LocalProfile profile, LoadoutItem item, int slot);

    protected abstract void Selected(LocalProfile profile, LoadoutItem item);

    /// <summary>Pressing the selected slot again closes the window.</summary>
    protected virtual void ChangeSlot(int slot)
    {
        if (FillsSlots && Slot == slot)
            Back();
        else
            SetUp(slot);
    }

    /// <summary>Selects the next empty slot; closes the window when there is none (negative). The slot stays selected when its item was
    /// taken out.</summary>
    protected void GoOn(LocalProfile profile, int empty)
    {
        App.GarageAudio?.PlaySelectTank();
        if (GetPicture(profile, Slot) == null)
            SetUp(Slot);
        else if (empty < 0)
            Back();
        else
            SetUp(empty);
    }

    private void Press(LoadoutItem item)
    {
        if (App.UserProfile is { } profile)
            Selected(profile, item);
    }
}
