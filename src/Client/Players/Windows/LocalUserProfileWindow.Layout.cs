/*
 * Builds the widgets of the player's own profile: five tabs with their pages, the bar at the top,
 * the dark ground, and the progress meters and medals of the first page. Build assigns the fields
 * that the rest of the class writes into, so it has to run before the page is shown or filled.
 * From then on a change of tab leads to ShowPage, and Setup is handed to a ProfileWatch component.
 */
using Duskroll.Engine.Interface;
using Duskroll.Social.Legions.Windows;
using Duskroll.Social.Linking.Windows;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Players.Windows;

public sealed partial class LocalUserProfileWindow
{
    private static readonly PanelStyle _rail = new(new(0x77868F), new Color(0x465159)) { Shadow = 10, ShadowDrop = 4 };
    private static readonly PanelStyle _night = new(new Color(0x15131A).Fade(0.9f), Look.Night.Fade(0.97f));

    /// <summary>
    /// The bar gets these same objects, so ShowPage can hide and show them here without asking the
    /// bar.
    /// </summary>
    private readonly Purse[] _purses = [Purse.Fuel, Purse.Silver, Purse.Gold];
    /// <summary>
    /// The text given here is only the first one: SetClan sets it again and decides whether the
    /// button is shown.
    /// </summary>
    private readonly SmallButton _keepSafe = new(LinkAccountFoundWindow.Invitation)
    {
        Height = Look.Touch, Clicked = LinkAccountFoundWindow.Open,
        Children = [new Image(Icons.Get("link")) { Anchor = Anchor.Left, Position = new(18, 0), Size = new(44), StopsPointer = false }],
    };
    private Panel _ground = null!;
    private Ui.Widgets.ScreenBar _bar = null!;
    private TabBar _tabs = null!;
    private ProgressOf _level = null!;
    private ProgressOf _score = null!;
    private RowList<MedalItem> _medals = null!;
    private Label _medalCount = null!;
    private SmallButton _findLegion = null!;
    private LegionPage _legion = null!;

    /// <summary>Buttons that search a legion, for players without one.</summary>
    public IReadOnlyList<Button> WaysToLegions => [_findLegion, _legion.Find];

    /// <summary>
    /// Made with the window and not in Build, so that the property is never null; Build only places
    /// it in its tab.
    /// </summary>
    public SearchLegionPage Search { get; } = new();

    protected override void Build()
    {
        var individual = new Widget
        {
            Anchor = Anchor.Fill,
            Children = [new ColumnShade(SideWidth), .. MakePerson(-216, _keepSafe), MakeFindLegion(), MakeMedals()],
        };
        NameLine.Object.AddChild(new Button(Look.Icon)
        {
            Size = new(Look.Touch), Clicked = EditNameTutorialWindow.Open,
            Children = [new Image(Icons.Get("pencil")) { Anchor = Anchor.Fill, StopsPointer = false }],
        }.Object);
        // The order must match LocalUserProfileWindows, since CurrentWindow casts between the enum
        // and the tab's index: SearchLegion is 2 and so has to be the third tab. SetClan finds the
        // search tab by the same index. A new tab needs an enum value at the same place.
        _tabs = TabBar.OfWords(
            new Tab(Texts.Profile, individual), new Tab(Texts.Legion, _legion = new LegionPage()), new Tab(Texts.FindLegion, Search),
            new Tab(Texts.MyBattles, MakeBattles()), new Tab(Texts.LegionBattles, new BattlesLegionPage()));
        (_tabs.Anchor, _tabs.Position, _tabs.Spacing, _tabs.Changed) = (Anchor.TopLeft, new(56, -120), 34, _ => ShowPage());
        // The ground comes first so that it lies behind the pages. It starts inactive, because the
        // first page shows the hangar; ShowPage switches it on for the others.
        Children =
        [
            _ground = new Panel(_night) { Anchor = Anchor.Fill, Margins = new(-60), Active = false },
            _tabs.Pages, _tabs,
            _bar = new Ui.Widgets.ScreenBar(this, Texts.Profile, _purses),
        ];
        Components.Add(new ProfileWatch(Setup));
    }

    /// <summary>
    /// Positions count upwards, so the rank's meter is below the level's. Each is 50 high and they
    /// are 70 apart, which leaves a gap of 20.
    /// </summary>
    protected override IEnumerable<Widget> MakeProgress(float top) =>
    [
        _level = new ProgressOf { Anchor = Anchor.TopLeft, Position = new(60, top) },
        _score = new ProgressOf { Anchor = Anchor.TopLeft, Position = new(60, top - 70), Color = Look.Muted },
    ];

    /// <summary>
    /// Hidden until SetClan has seen a profile without a legion.
    /// </summary>
    private SmallButton MakeFindLegion() => _findLegion = new SmallButton(Texts.FindLegion)
    {
        Anchor = Anchor.TopLeft, Position = new(300, -356), Size = new(250, 56), Active = false,
        Clicked = () => CurrentWindow = LocalUserProfileWindows.SearchLegion,
    };

    /// <summary>Creates the panel with the medals, which scroll horizontally.</summary>
    private Panel MakeMedals()
    {
        // Has to exist before the panel below is made, because the scroll view takes it as its
        // content.
        _medals = new(static () => new MedalItem(), new HorizontalLayout { Spacing = 4, Align = Anchor.Left, Stretch = false });
        return new Panel(Look.Plate)
        {
            Anchor = Anchor.BottomEdge, Margins = new(40, 0, 40, 40), Height = 280, Children =
            [
                MakeCaption(Texts.Medals),
                _medalCount = new Label(Look.Small)
                {
                    Anchor = Anchor.TopRight, Position = new(-28, -18), Size = new(300, 28), Align = Anchor.Right, Wraps = false,
                },
                new Panel(_rail) { Anchor = Anchor.TopEdge, Margins = new(26, 54, 26, 0), Height = 10, StopsPointer = false },
                new ScrollView
                {
                    Anchor = Anchor.Fill, Margins = new(26, 64, 26, 12), Horizontal = true, Vertical = false, HasBar = false,
                    Content = _medals,
                },
            ],
        };
    }

    /// <summary>Progress to the next level or rank.</summary>
    private sealed class ProgressOf : Widget
    {
        /// <summary>
        /// Title and value fill the same strip and share one line, with the value aligned right.
        /// Neither wraps, so the two texts together have to fit into the width of 432.
        /// </summary>
        private readonly Label _title = new(Look.Strong with { Size = 23, Shadow = new(0, 2) })
        {
            Anchor = Anchor.TopEdge, Height = 34, Wraps = false,
        };
        private readonly Label _value = new(Look.Strong with { Size = 23, Shadow = new(0, 2) })
        {
            Anchor = Anchor.TopEdge, Height = 34, Align = Anchor.Right, Wraps = false,
        };
        /// <summary>
        /// At the bottom of the 50 units: the labels take 34 and the meter 10, which leaves 6
        /// between them.
        /// </summary>
        private readonly Meter _meter = new() { Anchor = Anchor.BottomEdge, Height = 10 };

        public ProgressOf()
        {
            Size = new(432, 50);
            Children = [_title, _value, _meter];
        }

        /// <summary>
        /// Colours the meter only; the labels keep their style.
        /// </summary>
        public Color Color
        {
            set => _meter.Color = value;
        }

        /// <summary>
        /// The part is a share of the whole, where 1 is a full meter: 30 of 40 battles is 0.75.
        /// ShowLevel passes 1 for the rank when there is no higher one.
        /// </summary>
        public void Show(string title, string value, float part) => (_title.Text, _value.Text, _meter.Value) = (title, value, part);
    }
}
