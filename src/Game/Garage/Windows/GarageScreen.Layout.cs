/*
 * Builds the garage screen's widget tree and keeps references to the parts that change later.
 * Build makes everything in one expression and assigns the fields as it goes; ShowTank,
 * ShowDelivery and ShowBattle then write to those fields. They need Build to have run, since until
 * then the labels, the tile and the button are null.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui.Widgets;

namespace Duskroll.Garage.Windows;

public sealed partial class GarageScreen
{
    /// <summary>
    /// The rows exist before Build, which only places them. ShowTank fills them by index: with
    /// three values the fourth row is hidden, and a fifth value would not appear. Four rows of 44
    /// fill the layout's height of 176.
    /// </summary>
    private readonly TankValueRow[] _values = [new(), new(), new(), new()];
    private Label _tankName = null!;
    private Label _tankKind = null!;
    private MainButton _battle = null!;
    private PlaceTile _delivery = null!;

    public HomeBar Bar { get; private set; } = null!;

    /// <summary>
    /// The battle button looks up BattleClicked at each press, so the handler may be set or
    /// replaced after this.
    /// </summary>
    protected override void Build()
    {
        Anchor = Anchor.Fill;
        Children =
        [
            Bar = new HomeBar(),
            new Panel(Look.MarkedPlate)
            {
                Anchor = Anchor.TopLeft, Position = new(40, -150), Size = new(360, 300), Children =
                [
                    _tankKind = new Label(Look.Caption) { Anchor = Anchor.TopLeft, Position = new(24, -28) },
                    _tankName = new Label(Look.Heading with { Size = 36, Capitals = true }) { Anchor = Anchor.TopLeft, Position = new(24, -50), Size = new(312, 46) },
                    new VerticalLayout { Anchor = Anchor.TopLeft, Position = new(24, -104), Size = new(312, 176), Children = _values },
                ],
            },
            new VerticalLayout
            {
                Anchor = Anchor.TopRight, Position = new(-40, -150), Spacing = 20, Children =
                [
                    new PlaceTile("pack", Texts.BattlePack, small: true) { HasAlert = true },
                    new PlaceTile("missions", Texts.Missions, small: true),
                    _delivery = new PlaceTile("clock", "", small: true),
                ],
            },
            new HorizontalLayout
            {
                Anchor = Anchor.BottomLeft, Position = new(40, 40), Spacing = 16, Children =
                [
                    new PlaceTile("tanks", Texts.Tanks),
                    new PlaceTile("upgrade", Texts.Upgrade),
                    new PlaceTile("store", Texts.Store),
                ],
            },
            _battle = new MainButton(Texts.Battle) { Clicked = () => BattleClicked?.Invoke() },
        ];
    }
}
