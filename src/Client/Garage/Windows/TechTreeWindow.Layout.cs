/*
 * Builds the widget tree of the tech tree window and keeps the pieces that Refresh, Convert and
 * the node selection work on later. Input flows from here into the window's logic: a cell on the
 * board calls SelectNode, while the buy window calls Lead to point at another node and SelectNext
 * once something is researched. The purse for the tank's own points reads _shown at call time, so
 * it gives 0 until Refresh has picked a tank.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Garage.Windows;

public sealed partial class TechTreeWindow
{
    /// <summary>
    /// The fields hold null until Build assigns them, and Refresh uses them without a check, so
    /// Build has to run first.
    /// </summary>
    private Image _veil = null!;
    private ScreenBar _bar = null!;
    private TechTreeBoard _board = null!;
    private BuyTechWindow _buyWindow = null!;
    private Button _convert = null!;

    protected override void Build() => Children =
    [
        // Darkens the snow behind the text.
        _veil = new Image(new("dusk/side") { PointsAhead = true })
        {
            Anchor = Anchor.Fill, Margins = new(-60), KeepsShape = false, Alpha = 0.92f, StopsPointer = false,
        },
        _bar = new ScreenBar(
            this, Texts.TechTree,
            _convert = new Button(Look.Icon)
            {
                Size = new(Look.Touch), Clicked = Convert,
                Children = [new Image(Icons.Get("convert")) { Anchor = Anchor.Fill, StopsPointer = false }],
            },
            new Purse("tech-points", profile => _shown == null ? 0 : profile.Inventory.FirstOrCreate(_shown).TechPoints)
            {
                Width = 156, Clicked = static () => Explain(Texts.PointsOfTank, Texts.PointsOfTankStory),
            },
            new Purse("global-tech-points", static profile => profile.TechPoints)
            {
                Width = 156, Clicked = static () => Explain(Texts.PointsForAll, Texts.PointsForAllStory),
            }),
        _board = new TechTreeBoard
        {
            // Aligned with the tank, whose position is relative to the picture's centre.
            Position = new(-290, -55), Size = new(StripWidth, 910), Chosen = cell => SelectNode(cell.TechNode),
        },
        _buyWindow = new BuyTechWindow { Led = Lead, Researched = SelectNext, FindCell = node => _board[node] },
    ];
}
