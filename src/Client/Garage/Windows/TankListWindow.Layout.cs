/*
 * Builds the tank list's widgets and connects them to the handlers of the class. A tab calls
 * SelectTier, which picks a card in the strip; the strip reports its choice to Select, which
 * stores the tank and has ShowDetails fill the labels, the attributes and the buy region. The
 * fields hold the widgets that those methods change later, and are null until Build has run.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Garage.Windows;

public sealed partial class TankListWindow
{
    private ScreenBar _bar = null!;
    /// <summary>
    /// Tab 0 stands for all tanks and tab n for tier n, so the index of a tab is also its tier.
    /// Refresh and Select rely on this, and a tab added in front would shift them.
    /// </summary>
    private TabBar _filter = null!;
    /// <summary>
    /// Its cards follow the order of _tanks, and the index passed to Select is used directly in
    /// that list.
    /// </summary>
    private ChoiceStrip<TankItemList> _strip = null!;
    private Label _kind = null!;
    private Label _name = null!;
    private Label _story = null!;
    private Label _gun = null!;
    private Counter _power = null!;

    /// <summary>
    /// Kept in a field because ShowDetails hides it for the equipped tank, which would be compared
    /// with itself.
    /// </summary>
    private Widget _compare = null!;

    protected override void Build() => Children =
    [
        new OwnTankTag(BuyRegion),
        _bar = new ScreenBar(this, Texts.Tanks, Purse.Silver, Purse.Gold),
        MakePanel(
            _kind = new Label(Look.Caption) { Anchor = Anchor.TopEdge, Margins = new(30, 28, 130, 0), Height = 26 },
            _name = new Label(Look.Heading with { Size = 50, Capitals = true })
            {
                // The right margin of 186 keeps a long name clear of the power icon, whose far
                // edge is 126 + 36 = 162 from the right.
                Anchor = Anchor.TopEdge, Margins = new(30, 58, 186, 0), Height = 60, Wraps = false,
            },
            _story = new Label(Look.Small with { Size = 20 })
            {
                Anchor = Anchor.TopEdge, Margins = new(30, 120, 30, 0), Height = 28, Wraps = false,
            },
            new Image(Icons.Get("power")) { Anchor = Anchor.TopRight, Position = new(-126, -72), Size = new(36), StopsPointer = false },
            _power = new Counter(Look.Value with { Size = 31 })
            {
                Anchor = Anchor.TopRight, Position = new(-30, -68), Size = new(92, 42), Align = Anchor.Right, Wraps = false,
            },
            new Label(Texts.Power, Look.Small with { Size = 20 })
            {
                Anchor = Anchor.TopRight, Position = new(-30, -28), Size = new(92, 28), Align = Anchor.Right,
            },
            new Divider { Anchor = Anchor.TopEdge, Margins = new(30, 160, 30, 0), Height = 2 },
            Attributes,
            new Label(Texts.WhenUpgraded, Look.Small with { Size = 18 })
            {
                // Sits just below the attributes, which end at 170 + 348 = 518. Changing their
                // height means moving this caption, the small bar beside it and the gun's line as
                // well.
                Anchor = Anchor.TopEdge, Margins = new(44, 522, 30, 0), Height = 28,
            },
            new Panel(new PanelStyle(Look.Ink)) { Anchor = Anchor.TopLeft, Position = new(30, -527), Size = new(3, 18) },
            _gun = new Label(Look.Small with { Size = 19, Weight = 600, Color = Look.AmberLight })
            {
                Anchor = Anchor.TopEdge, Margins = new(30, 550, 30, 0), Height = 26, Wraps = false,
            },
            new HorizontalLayout
            {
                Anchor = Anchor.BottomEdge, Margins = new(30, 0, 30, 26), Height = 84, Spacing = 14, Children =
                [
                    _compare = new SmallButton(Texts.Compare, Look.Plain) { Grow = 1, Clicked = Compare },
                    new SmallButton(Texts.TechTree, Look.Plain) { Grow = 1, Clicked = OpenTechTree },
                ],
            }),
        _filter = new TabBar(
            [new Tab(Texts.All) { Width = 92 }, .. Enumerable.Range(1, Tiers).Select(tier => new Tab($"{tier}") { Width = 76 })])
        {
            Anchor = Anchor.BottomLeft, Position = new(40, 219), Spacing = 8, Changed = SelectTier,
        },
        _strip = new ChoiceStrip<TankItemList>(() => new TankItemList(), PanelsWidth) { Chosen = Select },
        BuyRegion,
    ];
}
