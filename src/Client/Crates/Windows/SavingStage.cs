/*
 * Lays out a dusk scene with a given widget, and beside it a column with the amount, a meter and
 * the caller's rows. Show fills in the number, the meter and its labels; ShowWord swaps the number
 * and icon for a text. Since Show resets the word, a caller who wants one calls ShowWord
 * afterwards. Caption and Until are set separately.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Home;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Windows;

/// <summary>Layout for something that fills during the game, like the piggy bank: a 3D model, its amount, and the amount needed to open
/// it.</summary>
public sealed class SavingStage : Widget
{
    /// <summary>
    /// Shared by the word, the meter and the rows, and used in Show to place the label under the
    /// meter's mark, so these stay aligned.
    /// </summary>
    private const float ColumnWidth = 720;

    private static readonly TextStyle _huge = Look.Value with { Size = 170, Weight = 900, Shadow = new(0, 4) };
    /// <summary>Style of a row on the stage.</summary>
    public static readonly ButtonStyle Line = new(Look.Plate with { Cut = Look.CutSmall }, Look.Ink);

    private static readonly TextStyle _limit = Look.Strong with { Size = 22, Weight = 700 };

    private readonly Label _caption = new(Look.Caption with { Size = 23, Weight = 700, Color = Look.AmberLight })
    {
        Anchor = Anchor.TopLeft, Position = new(84, -172), Wraps = false,
    };
    private readonly Image _icon = new() { Anchor = Anchor.TopLeft, Position = new(78, -234), Size = new(156), StopsPointer = false };
    private readonly Label _word = new(Look.Heading) { Anchor = Anchor.TopLeft, Position = new(84, -270), Size = new(ColumnWidth, 120) };
    private readonly Meter _meter = new() { Anchor = Anchor.TopLeft, Position = new(84, -450), Size = new(ColumnWidth, 34) };
    private readonly Label _least = new(_limit) { Anchor = Anchor.TopLeft, Size = new(400, 30), Align = Anchor.Centre, Wraps = false };
    /// <summary>
    /// Right-aligned, it ends at 404 + 400 = 804, which is the right end of the meter (84 + 720).
    /// </summary>
    private readonly Label _most = new(_limit with { Color = Look.Muted })
    {
        Anchor = Anchor.TopLeft, Position = new(404, -502), Size = new(400, 30), Align = Anchor.Right, Wraps = false,
    };
    private readonly Countdown _time = new(Look.Strong)
    {
        Anchor = Anchor.BottomRight, Position = new(-40, 218), Size = new(450, 40), Align = Anchor.Centre, Words = Texts.Waits,
        Warns = true, Wraps = false,
    };

    /// <summary>
    /// The widgets in below are stacked in a column 460 high. Three rows of 86 with gaps of 16 take
    /// 290 of it.
    /// </summary>
    public SavingStage(Window window, string title, string icon, Widget thing, params Widget[] below)
    {
        Anchor = Anchor.Fill;
        _icon.Picture = Icons.Get(icon);
        Children =
        [
            new Image(new("dusk/sky")) { KeepsShape = false, Anchor = Anchor.TopEdge, Margins = new(-300, -500, -300, 0), Height = 900 },
            new Image(new("dusk/ground")) { KeepsShape = false, Anchor = Anchor.Fill, Margins = new(-300, 398, -300, -200) },
            // Haze on the horizon.
            new Panel(new PanelStyle(new Color(0x2A211F).Fade(0), new(0x1C1A1D)))
            {
                // Ends at 400, like the sky (-500 + 900), while the ground begins at 398. The
                // small overlap keeps a gap from opening on the horizon.
                Anchor = Anchor.TopEdge, Margins = new(-300, 300, -300, 0), Height = 100, StopsPointer = false,
            },
            new Panel(new PanelStyle(new(0x1C1A1D), new Color(0x12161B).Fade(0)))
            {
                Anchor = Anchor.TopEdge, Margins = new(-300, 398, -300, 0), Height = 260, StopsPointer = false,
            },
            new Image(new("dusk/shade") { PointsAhead = true })
            {
                KeepsShape = false, Anchor = Anchor.Fill, Margins = new(-300, -200, -500, -200), Alpha = 0.75f, StopsPointer = false,
            },
            thing,
            Bar = new ScreenBar(window, title, Purse.Gold),
            _caption, _icon, Number, _word, _meter, _least, _most,
            new Label("0", _limit with { Color = Look.Muted }) { Anchor = Anchor.TopLeft, Position = new(84, -502), Wraps = false },
            new VerticalLayout
            {
                Anchor = Anchor.TopLeft, Position = new(84, -588), Size = new(ColumnWidth, 460), Spacing = 16, Children = below,
            },
            _time,
        ];
    }

    public ScreenBar Bar { get; }

    public Counter Number { get; } = new(_huge)
    {
        Anchor = Anchor.TopLeft, Position = new(256, -204), Size = new(700, 210), Align = Anchor.Left, Wraps = false,
    };

    public string Caption
    {
        set => _caption.Text = value;
    }

    /// <summary>Expiry; null while it isn't full.</summary>
    public DateTime? Until
    {
        set => _time.Until = value;
    }

    /// <summary>Shows the amount, the amount needed to open it, the capacity, and the gain since the last look.</summary>
    public void Show(int amount, int least, int most, bool isGold, int gain = 0)
    {
        // Brings back the number and icon in case a word was shown before.
        ShowWord("");
        // The meter gets the old amount and the gain as separate parts. With an amount of 600, a
        // gain of 100, a least of 400 and a most of 1000, the value is 0.5, the gain 0.1 and the
        // mark 0.4. Math.Max avoids a division by zero while the capacity is still 0.
        Number.Value = amount;
        (_meter.Value, _meter.Mark, _meter.Color) =
            ((float)(amount - gain) / Math.Max(1, most), (float)least / Math.Max(1, most), isGold ? Look.Gold : null);
        _meter.Gain = (float)gain / Math.Max(1, most);
        (_least.Text, _most.Text) = (Texts.OpensFrom.GetLocalized($"{least:N0}"), Texts.FullAt.GetLocalized($"{most:N0}"));
        // Centres the label on the mark by going back half its width of 400. A mark of 0.4 lies at
        // 84 + 288 = 372, so the label starts at 172.
        _least.Position = new(84 + (ColumnWidth * _meter.Mark) - 200, -502);
    }

    /// <summary>Shows text in place of the number.</summary>
    public void ShowWord(string word)
    {
        _word.Text = word;
        // The word and the number share the same place, so just one of them is visible; a word of
        // length 0 brings the number back.
        _icon.Active = Number.Active = word.Length == 0;
    }
}
