/*
 * Lays out the battle selection screen and wires its input to the controller's methods. Build
 * creates the widgets, so their fields are null until it has run; _tank exists earlier. Tabs lead
 * to ChooseTab and a mode picked in the list to LevelSelect, while the battle button gets its
 * action later, from ShowSolo or ShowSquad. Select decides which widgets a tab shows, and Refresh
 * fills them from the profile.
 */
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry.Windows;

public sealed partial class LevelSelectController
{
    private static readonly ButtonStyle _plain = new(new(Color.Clear), Look.Ink);

    private readonly ModelView _tank = new() { Anchor = Anchor.Left, Position = new(30, 8), Size = new(350, 200), Yaw = 62, Pitch = 8 };
    private ScreenFrame _frame = null!;
    private LevelListWindow _levelListWindow = null!;
    private Label _tankName = null!;
    private Label _tankKind = null!;
    /// <summary>
    /// Shares its place with _cards; Refresh activates exactly one of the two.
    /// </summary>
    private Label _locked = null!;
    private Label _lockedGear = null!;
    private RowList<CardTile> _cards = null!;
    private RowList<CardTile> _ammo = null!;
    /// <summary>
    /// Serves the solo and squad tabs, so ShowSolo and ShowSquad each set both Run and Clicked; one
    /// left out would keep the other tab's action.
    /// </summary>
    private MainButton _battle = null!;
    private FuelLine _fuel = null!;
    /// <summary>
    /// Tab indexes are one less than Mode, whose None has no tab: index 1 is Mode.Squad.
    /// </summary>
    private TabBar _tabs = null!;
    /// <summary>
    /// Reaches 598 + 40 = 638 from the right edge; Select sets the list's right margin to 660 for
    /// it, leaving a gap of 22.
    /// </summary>
    private SquadPanel _squad = null!;
    private TournamentList _tournaments = null!;

    protected override void Build()
    {
        _cards = new RowList<CardTile>(() => new CardTile(), new HorizontalLayout { Spacing = 42, Align = Anchor.Right, Stretch = false })
        {
            // Refresh and CardSlots index each slot below LoadoutSlots, so the row needs that many
            // tiles.
            Anchor = Anchor.Right, Position = new(-28, 0), Size = new(430, 150), Count = Profile.LoadoutSlots,
        };
        _ammo = new RowList<CardTile>(
            () => new CardTile(height: 80),
            new HorizontalLayout { Spacing = 20, Align = Anchor.Left, Stretch = false })
        {
            Anchor = Anchor.TopLeft, Position = new(396, -98), Size = new(400, 80), Count = Profile.LoadoutSlots,
        };
        Children =
        [
            _frame = new ScreenFrame(this, Texts.ChooseBattle, Purse.Fuel, Purse.Silver, Purse.Gold),
            _tabs = new TabBar(new Tab(Texts.Solo), new Tab(Texts.Squad), new Tab(Texts.Tournament))
            {
                Anchor = Anchor.Top, Position = new(0, -130), Changed = tab => ChooseTab((Mode)(tab + 1)),
            },
            _levelListWindow = new LevelListWindow
            {
                Anchor = Anchor.Fill, Margins = new(40, 220, 40, 257), Chosen = LevelSelect,
            },
            _squad = new SquadPanel { Anchor = Anchor.RightEdge, Margins = new(0, 222, 40, 258), Width = 598, Active = false },
            new Panel(Look.Plate)
            {
                Anchor = Anchor.BottomLeft, Position = new(40, 40), Size = new(1356, 184), Children =
                [
                    new Button(_plain) { Anchor = Anchor.LeftEdge, Width = 860, Clicked = OpenTanks },
                    _tank,
                    _tankName = new Label(Look.Heading with { Size = 34 })
                    {
                        // Refresh moves the name up by 26, to -16, when ammunition or the text
                        // about locked gear is shown below.
                        Anchor = Anchor.TopLeft, Position = new(396, -42), Wraps = false,
                    },
                    _tankKind = new Label(Look.Note) { Anchor = Anchor.TopLeft, Position = new(396, -92), Wraps = false },
                    _lockedGear = new Label(Look.Small with { Size = 20 })
                    {
                        Anchor = Anchor.TopLeft, Position = new(396, -116), Size = new(470, 56), Align = Anchor.TopLeft,
                    },
                    new Panel(new PanelStyle(Look.Line)) { Anchor = Anchor.Right, Position = new(-470, 0), Size = new(2, 136) },
                    _cards, _ammo,
                    _locked = new Label(Look.Note)
                    {
                        Anchor = Anchor.Right, Position = new(-28, 0), Size = new(420, 80), Align = Anchor.Centre,
                    },
                ],
            },
            _battle = new MainButton(Texts.Battle),
            _fuel = new FuelLine { Anchor = Anchor.BottomRight, Position = new(-40, 204) },
            _tournaments = new TournamentList { Active = false },
        ];
        // Unlike LeaveParty, which ChooseTab calls, this also marks the squad as left.
        _squad.Leave.Run = LeaveForGood;
        // The tank depends on the selected cup.
        _tournaments.Panel.Changed = () => ShowTank(App.UserProfile!);
    }
}
