/*
 * Lays out the loadout window and fills it from the player's profile: ammo and card slots above,
 * tabs and item tiles below, and a panel with an action button for the chosen item. Build creates
 * the widgets and keeps those that change in fields, so it must run before the Show methods.
 * ShowSlots, ShowStage and ShowChosen then write the state into them, guided by the current tab,
 * the chosen item and _slot. FindAction picks the button's look and words, while clicks go to
 * handlers such as ChooseSlot and Press.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Engine.Text;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Garage.Windows;

public sealed partial class InventoryWindow
{
    /// <summary>Composition with the sky behind the equipment slots, and the tank below the cards.</summary>
    private static readonly GarageCamera.Framing _evening = new(new(-0.19f, -0.42f, 0), 0, Width: 38);

    /// <summary>Composition for paint, with the tank in the place of the cards.</summary>
    private static readonly GarageCamera.Framing _painted = new(new(-0.14f, 0, 0), 7, Step: new(0.68f, 0.02f), Margins: (0.03f, 0.55f));
    private static readonly PanelStyle _ground = new(new Color(0x15131A).Fade(0.25f), Look.Night);

    /// <summary>
    /// The index is the loadout slot. A step of 189 leaves a gap of 18 between slots 171 wide, so
    /// the third one starts at 378.
    /// </summary>
    private readonly AmmoSlot[] _ammo =
    [
        .. Enumerable.Range(0, Profile.LoadoutSlots)
            .Select(slot => new AmmoSlot { Anchor = Anchor.TopLeft, Position = new(189 * slot, -40) }),
    ];
    /// <summary>
    /// The row starts at 608, in line with the "Cards" caption that Build places there. A wider
    /// ammo row would run into it.
    /// </summary>
    private readonly CardTile[] _cards =
    [
        .. Enumerable.Range(0, Profile.LoadoutSlots)
            .Select(slot => new CardTile(height: 296) { Anchor = Anchor.TopLeft, Position = new(608 + (237 * slot), -40) }),
    ];
    /// <summary>
    /// Parallel to _cards: Build hangs label i on card i, and ShowSlots fills both from the same
    /// deck entry.
    /// </summary>
    private readonly Label[] _cardNames =
    [
        .. Enumerable.Range(0, Profile.LoadoutSlots)
            .Select(_ => new Label(Look.Strong with { Size = 23, Weight = 700 })
            {
                Anchor = Anchor.BottomEdge, Margins = new(10, 0, 10, 52), Height = 32, Align = Anchor.Centre, Wraps = false,
            }),
    ];
    /// <summary>
    /// These fields are null until Build assigns them while it composes the children.
    /// </summary>
    private ScreenFrame _frame = null!;
    private Panel _floor = null!;
    private TabBar _tabs = null!;
    private RowList<LoadoutTile> _tiles = null!;
    private Label _empty = null!;
    private Panel _panel = null!;
    private Image _picture = null!;
    private Label _name = null!;
    private Label _kind = null!;
    private Label _story = null!;
    private TimeChip _until = null!;
    private Fact _have = null!;
    private Fact _lasts = null!;
    private MainButton _button = null!;
    private Image _carried = null!;

    /// <summary>The equipment slots.</summary>
    public Widget Places { get; private set; } = null!;

    protected override void Build()
    {
        for (var i = 0; i < Profile.LoadoutSlots; i++)
            _cards[i].Object.AddChild(_cardNames[i].Object);
        Children =
        [
            _floor = new Panel(new PanelStyle(Look.Night.Fade(0), Look.Night))
            {
                Anchor = Anchor.Fill, Margins = new(-4, 420, -4, -4), StopsPointer = false,
            },
            _frame = new ScreenFrame(this, Texts.Loadout, Purse.Silver, Purse.Gold) { Ground = _ground, HidesBelow = true },
            Places = new Widget
            {
                Anchor = Anchor.TopLeft, Position = new(40, -138), Size = new(1304, 336), Children =
                [
                    new Label(Texts.Ammo, Look.Caption with { Color = Look.Ink }) { Anchor = Anchor.TopLeft },
                    new Label(Texts.Cards, Look.Caption with { Color = Look.Ink }) { Anchor = Anchor.TopLeft, Position = new(608, 0) },
                    .. _ammo, .. _cards,
                ],
            },
            _tabs = new TabBar(
                new Tab(Texts.Cards) { Width = 164 },
                new Tab(Texts.Ammo) { Width = 164 },
                new Tab(Texts.Paint) { Width = 164 },
                new Tab(Texts.Fuel) { Width = 164 })
            {
                // Margins and positions here are tied to the tiles: the tabs start at 498 from the
                // top and the scrolling list at 576, so a taller bar needs a larger top margin
                // there.
                Anchor = Anchor.TopLeft, Position = new(40, -498), Spacing = 10, Changed = OpenTab,
            },
            new ScrollView
            {
                Anchor = Anchor.Fill, Margins = new(30, 576, 560, 0),
                Content = _tiles = new RowList<LoadoutTile>(
                    () => new LoadoutTile { Carried = Carry, Dropped = Drop },
                    new GridLayout { CellSize = new(132, 230), Spacing = new(12, 8), Padding = new(10, 4) }),
            },
            _empty = new Label(Texts.NothingWaits, Look.Note with { Align = TextAlign.Centre })
            {
                // The side margins repeat those of the tile list, so the message is centred on the
                // list and not on the whole window.
                Anchor = Anchor.BottomEdge, Margins = new(30, 0, 560, 240), Height = 80,
            },
            _panel = MakePanel(
                _picture = new Image { Anchor = Anchor.Top, Position = new(0, -38), Size = new(300, 290), StopsPointer = false },
                _name = new Label(Look.Heading with { Size = 40, Capitals = true, Align = TextAlign.Centre })
                {
                    Anchor = Anchor.TopEdge, Margins = new(20, 346, 20, 0), Height = 52, Wraps = false,
                },
                _kind = new Label(Look.Strong with { Size = 19, Color = Look.Muted, Align = TextAlign.Centre })
                {
                    Anchor = Anchor.TopEdge, Margins = new(20, 400, 20, 0), Height = 28,
                },
                _story = new Label(Look.Body with { Size = 23, Align = TextAlign.Centre })
                {
                    Anchor = Anchor.TopEdge, Margins = new(36, 440, 36, 0), Height = 120,
                },
                new Divider { Anchor = Anchor.TopEdge, Margins = new(30, 574, 30, 0), Height = 2 },
                _have = new Fact(Texts.YouHave) { Anchor = Anchor.BottomLeft, Position = new(30, 26), Size = new(210, 80) },
                _lasts = new Fact(Texts.Lasts) { Anchor = Anchor.BottomLeft, Position = new(270, 26), Size = new(210, 80) },
                _until = new TimeChip { Anchor = Anchor.BottomRight, Position = new(-30, 40), Words = Ui.Texts.TimeLeft, Active = false }),
            _button = new MainButton("") { Size = new(510, 160), Run = Press },
            _carried = new Image { Size = new(126, 170), StopsPointer = false, Active = false },
        ];
    }

    private void ShowSlots(LocalProfile profile)
    {
        // InventoryTab values serve as indexes into the bar, so the enum must follow the order in
        // which Build lists the tabs.
        _tabs.Tabs[(int)InventoryTab.Ammo].Active = profile.UnlockedAmmo;
        // Locked takes the action that explains the lock, or null once paint is available.
        _tabs.Tabs[(int)InventoryTab.Customizations].Locked = profile.UnlockedCustoms ? null : ShowPaintUnlockLevel;
        for (var i = 0; i < Profile.LoadoutSlots; i++)
        {
            // The click handlers need a copy of their own. They would all share the loop variable
            // i, which equals LoadoutSlots by the time anyone clicks.
            var slot = i;
            // A missing or short list gives null, which is shown as an empty slot.
            var ammo = profile.EquippedAmmoDatas?.ElementAtOrDefault(i)?.Data;
            // _slot is shared by the ammo and card rows, so the tab is checked as well; otherwise
            // slot 1 would light up in both rows.
            _ammo[i].Show(ammo, ammo == null ? 0 : profile.CountHeld(ammo), CurrentTab == InventoryTab.Ammo && _slot == i);
            _ammo[i].Interactable = profile.UnlockedAmmo;
            // The handler keeps the ammo found in this pass, so ShowSlots has to run again after
            // the equipment changes, or a click would pass on the previous item.
            _ammo[i].Clicked = () => ChooseSlot(InventoryTab.Ammo, slot, ammo);
            var card = profile.BattleDeck?.ElementAtOrDefault(i);
            (_cards[i].Picture, _cardNames[i].Text) = (card?.Thumbnail, card?.Title ?? Texts.ChooseCard);
            _cards[i].IsChosen = CurrentTab == InventoryTab.PowerUps && _slot == i;
            _cards[i].Clicked = () => ChooseSlot(InventoryTab.PowerUps, slot, card);
        }
    }

    private static void ShowPaintUnlockLevel() =>
        App.ShowMessage(Battle.Entry.Texts.PaintOpensAt.GetLocalized(App.UserProfileData.CustomUnlockLevel?.Title ?? ""));

    /// <summary>Shows the equipment slots, or for paint the tank with a preview.</summary>
    private void ShowStage(LocalProfile profile)
    {
        // The slots and the frame's ground disappear together to make room for the tank, and the
        // floor shading takes over in their place.
        var isPaint = CurrentTab == InventoryTab.Customizations;
        (Places.Active, _frame.HasGround, _floor.Active) = (!isPaint, !isPaint, isPaint);
        // Without a garage the assignment is skipped, and so are the preview calls below.
        Garage?.Framed = isPaint ? _painted : _evening;
        // With no paint chosen, the method leaves the tank's present pattern and decal as they
        // are.
        if (!isPaint || Chosen?.Custom is not { } custom)
            return;
        // Anything that is not a pattern is taken to be a decal, so a third kind of paint would
        // fail at the cast.
        if (profile.Inventory.FirstOrCreate(custom) is TankPatternData.Item pattern)
            Garage?.SelectPattern(pattern);
        else
            Garage?.SelectDecal((TankDecalData.Item)profile.Inventory.FirstOrCreate(custom));
    }

    private void ShowChosen(LocalProfile profile)
    {
        var item = Chosen;
        (_picture.Picture, _picture.Active) = (item?.Picture, item?.Picture != null);
        // A chosen item that is missing from _items counts as in use. It keeps its title and
        // story, but its kind and count are hidden, and the duration moves left from 270 to 30 to
        // fill the gap.
        var isUsed = item != null && !_items.Contains(item);
        (_name.Text, _kind.Text, _story.Text) = (item?.Title ?? "", isUsed ? "" : item?.Kind ?? "", item?.Description ?? "");
        (_have.Number.Text, _have.Active) = (item == null ? "" : DescribeCount(profile, item), !isUsed);
        (_lasts.Number.Text, _lasts.Active, _lasts.Position) = (item?.Lasts ?? "", item?.Lasts.Length > 0, new(isUsed ? 30 : 270, 26));
        _panel.Active = item != null;
        // Being in use is tested before FindAction, which therefore only sees items from the list.
        var (style, verb, note) = item == null ? (MainButton.Resting, "", "")
            : isUsed ? (MainButton.Resting, Texts.InUse, "")
            : FindAction(profile, item);
        (_button.Style, _button.Verb, _button.Note) = (style, verb, note);
        // Paint that is already worn can't be pressed, whereas equipped ammo can, since it may be
        // swapped or taken out. With no item the pattern fails and the button is disabled.
        _button.Interactable = item is { IsLocked: false } and not { Data: TankCustomsData.Item, IsEquipped: true } && !isUsed;
        // The button is shown for the kinds of item that have an action of their own, and for any
        // other item only if it offers a Way.
        _button.Active = item?.Data is PowerUpCardData or AmmoData or UserProfile.InventoryItem or TankCustomsData.Item
            || item?.Way != null;
        _until.Until = item?.Until;
    }

    /// <summary>Shows the total amount of a card, since the tile counts only the unused ones.</summary>
    private static string DescribeCount(LocalProfile profile, LoadoutItem item)
    {
        // With 5 cards held and 3 on the tile, the text is 5 followed by a small note that 2 are
        // in use. If the tile counts 0, only the total is shown.
        var (held, isCard) = (Count(profile, item), item.Data is PowerUpCardData);
        return isCard && item.Count > 0 && held > item.Count
            ? $"{held} <size=20>({Texts.SomeInUse.GetLocalized($"{held - item.Count}")})</size>"
            : $"{held}";
    }

    /// <summary>
    /// Cards and ammo are counted in the profile, so copies already in slots are included; other
    /// items have just the count on their tile.
    /// </summary>
    private static int Count(LocalProfile profile, LoadoutItem item) => item.Data switch
    {
        PowerUpCardData card => profile.CountHeld(card),
        AmmoData ammo => profile.CountHeld(ammo),
        _ => item.Count,
    };

    /// <summary>
    /// Chooses the button's look, verb and note for an item. The checks run from the most specific
    /// to the general and the first match wins, so their order matters: an item's own Way beats
    /// everything, and slots are only considered for what is neither a consumable nor paint.
    /// </summary>
    private (ButtonStyle Style, string Verb, string Note) FindAction(LocalProfile profile, LoadoutItem item)
    {
        if (item.Way is { } way)
            return (MainButton.Amber, way.Verb, "");
        if (item.Data is UserProfile.InventoryItem)
            return (MainButton.Amber, Texts.Use, "");
        if (item.Data is TankCustomsData.Item)
            return item.IsEquipped ? (MainButton.Resting, Texts.InUse, "") : (MainButton.Amber, Texts.Equip, "");
        // The note names the tier of a card; for a locked item of another kind the number stays
        // blank.
        if (item.IsLocked)
            return (MainButton.Resting, Texts.Locked, Texts.NeedsTier.GetLocalized($"{(item.Data as PowerUpCardData)?.Tier}"));
        // An item that isn't held, or a negative _slot, meaning that no slot is chosen, leads to
        // the store, so the lookups below always have a slot to look at.
        if (Count(profile, item) < 1 || _slot < 0)
            return (MainButton.Resting, Texts.ToTheStore, "");
        var here = item.Data is AmmoData
            ? profile.EquippedAmmoDatas?.ElementAtOrDefault(_slot)?.Title
            : profile.BattleDeck?.ElementAtOrDefault(_slot)?.Title;
        // Items are compared by title. If the chosen slot already holds this one, the button
        // offers to take it out.
        if (here == item.Title)
            return (MainButton.Resting, Texts.TakeOut, "");
        // Ammo that sits in another slot is swapped; everything else is equipped. The note names
        // the item that gives way and stays empty for a free slot.
        var verb = item is { Data: AmmoData, IsEquipped: true } ? Texts.Swap : Texts.Equip;
        return (MainButton.Amber, verb, here == null ? "" : Texts.InPlaceOf.GetLocalized(here));
    }

    /// <summary>Ammunition slot with current and maximum amount.</summary>
    private sealed class AmmoSlot : Button
    {
        private readonly Image _glow = new(new("icons/glow"))
        {
            Anchor = Anchor.Top, Position = new(0, -10), Size = new(170, 210), StopsPointer = false,
        };
        /// <summary>
        /// The styles are static because the constructor passes one to its base class, where
        /// instance fields can't be used yet.
        /// </summary>
        private static readonly ButtonStyle _plain = new(Look.Plate, Look.Ink);
        private static readonly ButtonStyle _chosen = new(Look.ChosenPlate, Look.Ink);

        private readonly Image _picture = new() { Anchor = Anchor.Top, Position = new(0, -4), Size = new(171, 224), StopsPointer = false };
        private readonly Label _name = new(Look.Strong with { Size = 20, Weight = 700 })
        {
            Anchor = Anchor.BottomEdge, Margins = new(6, 0, 6, 46), Height = 30, Align = Anchor.Centre, Wraps = false,
        };
        private readonly Label _count = new(Look.Strong with { Size = 20 })
        {
            Anchor = Anchor.BottomEdge, Margins = new(6, 0, 6, 16), Height = 30, Align = Anchor.Centre, Wraps = false,
        };

        public AmmoSlot() : base(_plain) => (Size, Children) = (new(171, 296), [_glow, _picture, _name, _count]);

        /// <summary>
        /// Null ammo means an empty slot: the glow and picture are hidden, the name becomes a
        /// prompt to choose, and the count is blank. Otherwise 12 held of at most 20 reads "12 /
        /// 20", with the limit in a second colour. The flat thumbnail stands in when there is no 3D
        /// one.
        /// </summary>
        public void Show(AmmoData? ammo, int held, bool isChosen)
        {
            Style = isChosen ? _chosen : _plain;
            (_glow.Active, _glow.Color) = (ammo != null, (ammo?.Color ?? Color.White).Fade(0.3f));
            (_picture.Picture, _picture.Active) = (ammo?.Thumbnail3D ?? ammo?.Thumbnail, ammo != null);
            (_name.Text, _count.Text) =
                (ammo?.Title ?? Texts.ChooseAmmo, ammo == null ? "" : $"{held} <color=#93A4AE>/ {ammo.Limit}</color>");
        }
    }
}
