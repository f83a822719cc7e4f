/*
 * Lays out the season shop as a header, a large first offer and a sideways-scrolling grid for the
 * rest, and fills it from IntegralShopManager. Build creates the widgets and stores them in the
 * fields, so it has to run before OnResized and Refresh use them. Refresh gives the first pack to
 * the large item and the remaining ones to the list, all through IntegralStoreItem.Setup. Open and
 * Refresh both test IsUnlcokActive: the first keeps a closed shop from opening, the second
 * withdraws one that is already open.
 */
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Shops.Windows;

/// <summary>Shop for the season's coins. The first offer is shown large. Closes at the end of the season.</summary>
public sealed class IntegralShopWindow : ProfileWindow
{
    private const float LargeWidth = 572;
    private const float Gap = 20;
    private const int Columns = 3;

    private ScreenFrame _frame = null!;
    private TimeChip _time = null!;
    private Label _note = null!;
    private IntegralStoreItem _first = null!;
    private RowList<IntegralStoreItem> _others = null!;
    private GridLayout _grid = null!;

    /// <summary>
    /// Created on the first read with this window inside it, then kept, so later reads return the
    /// same screen.
    /// </summary>
    public override UIScreen Screen => field ??= new SceneObject("Season shop").Add(new UIScreen { Windows = { this } });

    private static IntegralShopManager Manager => IntegralShopManager.Instance!;

    public static void Open()
    {
        if (App.ScreenManager is { } menus && Manager.IsUnlcokActive)
            menus.ShowScreen(menus.Take<IntegralShopWindow>().Screen);
    }

    /// <summary>Shows the player's coins; a click lists the ways to get more.</summary>
    internal static Purse MakePurse() =>
        new(IntegralShopManager.Coin?.Thumbnail ?? Icons.Get("military-token"), static _ => Manager.CurrentAmount)
        {
            Clicked = ObtainTokenItemWaysPopup.Open,
        };

    protected override void Build() => Children =
    [
        _frame = new ScreenFrame(this, Texts.SeasonShop, MakePurse()),
        _time = new TimeChip { Anchor = Anchor.TopLeft, Position = new(40, -136), Words = Ui.Texts.TimeLeft },
        _note = new Label(Look.Body with { Size = 22 })
        {
            Anchor = Anchor.TopRight, Position = new(-40, -142), Size = new(1100, 34), Align = Anchor.Right, Wraps = false,
        },
        new Widget
        {
            Anchor = Anchor.Fill, Margins = new(40, 200, 40, 40), Children =
            [
                _first = new IntegralStoreItem(isLarge: true) { Anchor = Anchor.LeftEdge, Width = LargeWidth },
                new ScrollView
                {
                    Anchor = Anchor.Fill, Margins = new(LargeWidth + Gap, 0, 0, 0), Horizontal = true, Vertical = false, HasBar = false,
                    Content = _others = new RowList<IntegralStoreItem>(
                        static () => new IntegralStoreItem(),
                        _grid = new GridLayout { Spacing = new(Gap), Align = Anchor.TopLeft }),
                },
            ],
        },
    ];

    protected override void OnResized()
    {
        // The 80 is the left and right margins of 40 set in Build, and the 240 is the top margin
        // of 200 plus the bottom one of 40. A Rect of 1920 by 1080 leaves 1248 by 840, which gives
        // cells of about 403 by 410 after the gaps are taken off.
        var (width, height) = (Rect.Width - 80 - LargeWidth - Gap, Rect.Height - 240);
        _grid.CellSize = new((width - ((Columns - 1) * Gap)) / Columns, (height - Gap) / 2);
    }

    protected override void Refresh(LocalProfile profile)
    {
        _frame.Bar.ShowPlayer(profile);
        // The season can end while the window is open, so the state is tested again before any
        // offer is filled in.
        if (!Manager.IsUnlcokActive)
        {
            Withdraw();
            App.ShowMessage(Texts.ShopIsClosed);
            return;
        }
        (_time.Until, _note.Text) =
            (Manager.EndTime, App.Store.CanMakePayments ? Texts.WhereFrom.GetLocalized($"{Manager.Proportion}") : Texts.FromPlaying);
        var packs = Manager.AllPacks.ToList();
        _first.Active = packs.Count > 0;
        // An empty shop hides the large item, and packs[0] is then not read.
        if (packs.Count > 0)
            _first.Setup(packs[0].Key, packs[0].Value, profile);
        // The others stand in two rows.
        _grid.Columns = packs.Count / 2;
        // The halved pack count above equals half of the others rounded up: 6 packs leave 5 others
        // in 3 columns, and 7 leave 6, also in 3.
        _others.Show(packs.Skip(1).ToList(), (item, pack) => item.Setup(pack.Key, pack.Value, profile));
    }
}
