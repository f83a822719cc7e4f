/*
 * Lists which widget to use for which purpose, as a table in two plates. The entries live in
 * _pieces, one inner array per plate, and Make passes each array with its left edge to MakeTable,
 * which turns every pair into a row. The page only names the widgets and doesn't create samples of
 * them.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui.Widgets;

namespace Duskroll.Gallery.Widgets;

/// <summary>An overview of the widgets that windows are built from, and their uses.</summary>
public sealed class ToolkitPage : WidgetsPage
{
    /// <summary>
    /// Most names go through nameof, so renaming a class in the editor carries over and a removed
    /// class stops the build. Those in plain quotes, such as "RowList&lt;T&gt;" and
    /// "PopUp.Build()", aren't checked and must be kept right by hand.
    /// </summary>
    private static readonly (string For, string Use)[][] _pieces =
    [
        [
            ("a window over a screen", nameof(WindowFrame)),
            ("a window that fills the screen", nameof(ScreenFrame)),
            ("back, title, purses along the top", nameof(ScreenBar)),
            ("how much the player has", nameof(Purse)),
            ("the next step, lower right", nameof(MainButton)),
            ("a button that costs something", nameof(PriceButton)),
            ("a button that asks the server", nameof(WaitButton)),
            ("the same, small, in a row", nameof(SmallButton)),
            ("something to be had for a time", nameof(OfferFrame)),
            ("a price alone", nameof(PriceTag)),
            ("an icon and a number", nameof(Amount)),
            ("a number that counts", nameof(Counter)),
            ("time left, as a text", nameof(Countdown)),
            ("time left, with a clock", nameof(TimeChip)),
            ("what a tank can do, and what changes", nameof(StatRow)),
            ("a question, a message", "PopUp.Build()"),
            ("a short notice", "App.ShowMessage"),
        ],
        [
            ("something new is there", nameof(AlertBadge)),
            ("a discount, a word of praise", nameof(Ribbon)),
            ("tabs and their pages", nameof(TabBar)),
            ("a few rows of a class of their own", "RowList<T>"),
            ("a row with a value, switch or button", nameof(InfoRow)),
            ("nothing there yet", nameof(EmptyNote)),
            ("one of several things to choose", nameof(ChoiceCard)),
            ("a picture with its title", nameof(Poster)),
            ("the thing itself, in 3D", nameof(ModelView)),
            ("something to be won", nameof(RewardTile)),
            ("what was won or is in a pack", nameof(GainTile)),
            ("a card, or the place for one", nameof(CardTile)),
            ("how far it is to the next reward", nameof(ProgressLine)),
            ("steps with their rewards: ranks, orders", nameof(Ladder)),
            ("who leads of two", nameof(VersusBar)),
            ("smaller things", $"{nameof(Meter)}, {nameof(Pips)}, {nameof(Stepper)}, {nameof(Fact)}, {nameof(Divider)}"),
        ],
    ];

    public override string Name => "widgets";

    protected override IEnumerable<Widget> Make()
    {
        // Make picks the arrays by index, so a third one would need its own line here. The first
        // plate ends at 40 + 910 = 950, and the second starts 20 further on.
        yield return MakeTable(_pieces[0], 40);
        yield return MakeTable(_pieces[1], 970);
    }

    /// <summary>
    /// Rows have a fixed height: 17 of 48 with 16 gaps of 5 take 896 of the plate's 1,000, and
    /// caption and padding need part of the rest. An eighteenth would bring it to 949.
    /// </summary>
    private static Panel MakeTable((string For, string Use)[] pieces, float left) => Plate(
        new(left, -40),
        new(910, 1000),
        "For this, use that",
        new VerticalLayout
        {
            Spacing = 5,
            Children =
            [
                .. pieces.Select(
                    p => new InfoRow(
                        p.For, "", new Label(p.Use, Look.Strong with { Color = Look.AmberLight }) { Wraps = false }) { Height = 48 }),
            ],
        });
}
