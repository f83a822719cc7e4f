/*
 * Builds the fuel window once: the gauge with its texts and times in the header, a row of three
 * cards, and the battle button. The fields are null until Build has run. Refresh then fills them
 * and shows either the row or the button, while OnFrame updates the refill preview and fades the
 * texts under the gauge.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui.Widgets;

namespace Duskroll.Fuel.Windows;

public sealed partial class OutOfEnergy
{
    private WindowFrame _frame = null!;
    private GasRefill _gauge = null!;
    private Label _amount = null!;
    private Label _bonus = null!;
    private Label _timeNote = null!;
    private Countdown _time = null!;
    private Countdown _fullTime = null!;
    /// <summary>
    /// Visible only while fuel is missing and not free; otherwise _battle takes its turn.
    /// </summary>
    private HorizontalLayout _ways = null!;
    private FuelCard _fill = null!;
    private FuelCard _free = null!;
    /// <summary>
    /// The end of its pause calls Refresh, which reads the offer again and makes the button usable
    /// without any action by the player.
    /// </summary>
    private FuelCard _video = null!;
    private PriceButton _battle = null!;

    protected override void Build() => Children =
    [
        _frame = new WindowFrame(
            this,
            Texts.OutOfFuel,
            new Widget
            {
                Height = 130, Children =
                [
                    _gauge = new GasRefill { Anchor = Anchor.TopLeft, Size = new(900, 84) },
                    _amount = new Label(Look.Note with { Size = 23 }) { Anchor = Anchor.BottomLeft, Size = new(640, 34), Wraps = false },
                    _bonus = new Label(Look.Strong with { Size = 21, Color = Look.Gold })
                    {
                        // Begins 40 after the amount, which is 640 wide. The gauge's explanation
                        // is 900 wide and appears on this same line, so OnFrame makes both texts
                        // transparent while it is open.
                        Anchor = Anchor.BottomLeft, Position = new(680, 0), Size = new(300, 34), Wraps = false,
                    },
                    new VerticalLayout
                    {
                        Anchor = Anchor.TopRight, Align = Anchor.TopRight, Spacing = -2, Stretch = false, Children =
                        [
                            _timeNote = new Label(Look.Small with { Size = 20 }) { Wraps = false },
                            _time = new Countdown(Look.Value with { Size = 48, Weight = 800 })
                            {
                                Format = Utils.FormatTimeSpanShorterTimeLeft, Wraps = false,
                            },
                            _fullTime = new Countdown(Look.Small with { Size = 20 }) { Words = Texts.FullIn, Wraps = false },
                        ],
                    },
                ],
            },
            _ways = new HorizontalLayout
            {
                Height = 510, Spacing = 22, Align = Anchor.Bottom, Stretch = false, Children =
                [
                    _video = new FuelCard(Texts.CanForVideo, new PriceButton("", Look.Claim), FuelCard.Green, Vector2.Zero)
                    {
                        Pause = { Words = Texts.NextVideoIn, Ended = Refresh },
                    },
                    _fill = new FuelCard(
                        Texts.FullTank, new PriceButton("", Look.Premium), FuelCard.Green,
                        new(-1.05f, -1.1f), new(-0.35f, -1.2f), new(0.35f, -1.2f), new(1.05f, -1.1f), new(-0.7f, 0),
                        new(0, 0.1f), new(0.7f, 0)),
                    _free = new FuelCard("", new PriceButton(Texts.UseIt, Look.Claim), FuelCard.Golden, Vector2.Zero),
                ],
            },
            _battle = new PriceButton(Home.Texts.Battle, Look.Main) { Height = 96, Clicked = Fight })
        {
            // Holds all three cards side by side: 3 × 412 + 2 × 22 = 1280.
            Width = 1360,
        },
    ];
}
