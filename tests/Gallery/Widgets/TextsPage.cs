/*
 * Puts text rendering to the test on a single canvas. The left column goes through the theme's
 * text styles and then sets sentences in Latin, Cyrillic, Arabic, Chinese, Japanese, Korean and
 * Thai. The right column tries markup, outline, shadow, capitals, shrinking, number columns and a
 * turned label. Framed and Column build the two samples that need a surrounding widget, and Make
 * places everything else directly.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;

namespace Duskroll.Gallery.Widgets;

/// <summary>Text in several scripts, with markup, outline and shadow, wrapped and shrunk.</summary>
public sealed class TextsPage : GalleryPage
{
    public override string Name => "widgets/texts";

    public override void Make(Scene scene)
    {
        // Some samples are there for their difficulty. The Arabic line runs from right to left but
        // holds the time 21:30, which reads from left to right. The Thai sentence has no spaces
        // between its words, so a line break can't rely on them. With HasMarkup off, the colour
        // tags should be visible as plain text. The turned label ignores the layout and is placed
        // by its own anchor.
        scene.Add(new Canvas
        {
            Children =
            [
                new Panel(Look.Window) { Anchor = Anchor.Fill, Margins = new(40) },
                new VerticalLayout
                {
                    Anchor = Anchor.TopLeft, Position = new(90, -80), Width = 820, Spacing = 18,
                    Children =
                    [
                        new Label("Title 38", Look.Title),
                        new Label("Heading 30", Look.Heading),
                        new Label("Value 12,500", Look.Value),
                        new Label("The tank rolls into the dusk. Protect your base and hold the bridge until 21:30!", Look.Body),
                        new Label("Танк катится в сумерки. Защищайте базу и удерживайте мост до 21:30!", Look.Body),
                        new Label("تتدحرج الدبابة إلى الغسق. احمِ قاعدتك واحتفظ بالجسر حتى 21:30!", Look.Body) { Align = Anchor.Right },
                        new Label("坦克驶入黄昏。保护你的基地，守住大桥直到21:30！", Look.Body),
                        new Label("戦車は夕暮れに進む。基地を守れ！ 탱크가 황혼 속으로 굴러간다. รถถังแล่นเข้าสู่ยามพลบค่ำ", Look.Body),
                        new Label("Muted small print, 19 units high, as below a value.", Look.Small),
                    ],
                },
                new VerticalLayout
                {
                    Anchor = Anchor.TopRight, Position = new(-90, -80), Width = 760, Spacing = 18,
                    Children =
                    [
                        new Label(
                            "Part of it in <color=#F2A33A>amber</color>, "
                            + "<color=#7BC043>green <size=40>large</size> green</color> and <size=17>small</size>.",
                            Look.Body),
                        new Label("Markup off: <color=#F2A33A>amber</color>", Look.Body) { HasMarkup = false },
                        new Label("Outline", Look.Title with { Outline = 3 }),
                        new Label("Shadow", Look.Title with { Shadow = new(3, 4) }),
                        new Label("Battle", new TextStyle(64, 900, Look.Amber) { Capitals = true, Spacing = 4, Shadow = new(0, 5) }),
                        Framed(
                            "A text that is far too long for its room shrinks until all of it can be read, whatever the language.",
                            new(420, 64)),
                        Framed("Geschwindigkeitsbegrenzung", new(260, 50)),
                        new HorizontalLayout
                        {
                            Spacing = 40, Children = [Column("1,111", "8,888", "4,200"), Column("1.1 s", "0.8 s", "12.4 s")],
                        },
                        new Label("Turned", Look.Heading)
                        {
                            Angle = 8, IgnoresLayout = true, Anchor = Anchor.BottomRight, Position = new(-20, 40),
                        },
                    ],
                },
            ],
        });
    }

    /// <summary>
    /// The size is fixed and the label fills it, so the text has to adapt to the box. The long
    /// German word has no space to wrap at and tests the width alone.
    /// </summary>
    private static Panel Framed(string text, System.Numerics.Vector2 size) => new(Look.Field)
    {
        Size = size,
        Children = [new Label(text, Look.Body) { Anchor = Anchor.Fill, Margins = new(10, 4) }],
    };

    /// <summary>
    /// Aligned to the right without stretching, so digits stand below one another; 1,111 above
    /// 8,888 shows whether narrow and wide digits take the same room.
    /// </summary>
    private static VerticalLayout Column(params string[] values) => new()
    {
        Align = Anchor.TopRight,
        Stretch = false,
        Children = [.. values.Select(v => new Label(v, Look.Value))],
    };
}
