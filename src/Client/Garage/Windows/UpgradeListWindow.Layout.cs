/*
 * Lays out the window for part upgrades: the cards in a row at the bottom, a panel with the level
 * and attributes of the selected part, and the buy region. Build wires the cards' clicks to Select
 * and a successful purchase to Celebrate. The labels kept in fields stay empty here and are
 * written by ShowPart.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Garage.Windows;

public sealed partial class UpgradeListWindow
{
    /// <summary>
    /// The order matters twice: the cards stand in it from left to right, and _currentUpgrade is an
    /// index into it, so the first entry is selected at the start.
    /// </summary>
    private readonly List<UpgradeItemList> _parts =
    [
        new(TankData.PartName.Muzzle), new(TankData.PartName.Turret), new(TankData.PartName.Chassis), new(TankData.PartName.Engine),
        new(TankData.PartName.Track),
    ];

    private ScreenBar _bar = null!;
    private Label _part = null!;
    private Label _level = null!;
    private Label _nextLevel = null!;
    /// <summary>
    /// Wraps the arrow and the next level's number, so that ShowPart can hide both at once at the
    /// maximum.
    /// </summary>
    private Widget _next = null!;
    private Label _gain = null!;

    protected override void Build()
    {
        BuyRegion.BuyText = Texts.Upgrade;
        BuyRegion.SuccessOnBuying += Celebrate;
        for (var i = 0; i < _parts.Count; i++)
        {
            // Each handler needs its own copy. A lambda captures the loop variable itself, which
            // is 5 after the loop, so every card would call Select(5), past the end of the five
            // cards.
            var index = i;
            _parts[i].Clicked = () => Select(index);
        }
        Children =
        [
            new PartLine(),
            _bar = new ScreenBar(this, Texts.Upgrade, Purse.Silver, Purse.Gold),
            MakePanel(
                _part = new Label(Look.Caption) { Anchor = Anchor.TopEdge, Margins = new(30, 28, 30, 0), Height = 26 },
                new HorizontalLayout
                {
                    Anchor = Anchor.TopEdge, Margins = new(30, 62, 30, 0), Height = 80, Spacing = 18, Align = Anchor.Left,
                    Stretch = false, Children =
                    [
                        _level = new Label(Look.Heading with { Size = 36, Color = Look.Muted }) { Wraps = false },
                        _next = new HorizontalLayout
                        {
                            Spacing = 18, Align = Anchor.Left, Stretch = false, Children =
                            [
                                new Image(Icons.Get("raise")) { Size = new(48), Angle = -90, Color = Look.Good, StopsPointer = false },
                                _nextLevel = new Label(Look.Heading with { Size = 72, Weight = 900 }) { Wraps = false },
                            ],
                        },
                    ],
                },
                new Divider { Anchor = Anchor.TopEdge, Margins = new(30, 160, 30, 0), Height = 2 },
                Attributes,
                _gain = new Label(Look.Strong with { Size = 21, Color = Look.Good })
                {
                    Anchor = Anchor.TopEdge, Margins = new(30, 512, 30, 0), Height = 30, Wraps = false,
                },
                new Divider { Anchor = Anchor.TopEdge, Margins = new(30, 554, 30, 0), Height = 2 }),
            new HorizontalLayout
            {
                Anchor = Anchor.BottomLeft, Position = new(40, 40), Spacing = 13, Align = Anchor.BottomLeft, Stretch = false,
                Children = _parts,
            },
            BuyRegion,
        ];
    }
}
