/*
 * Checks where widgets, texts and pictures lie, and what a click meets, when the language is
 * written from right to left. The constructor sets Arabic before a test shows anything, and one
 * test changes to German to see the same widgets return to the left. The expected numbers are left
 * edges in a window 1920 wide, where a widget's mirrored edge is 1920 less its distance and its
 * width. Places are read through At and colors through Paint.
 */
using System.Numerics;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Engine.Text;

namespace Duskroll.Engine.Tests.Interface;

/// <summary>Mirroring of the interface in right-to-left languages.</summary>
public sealed class MirrorTests : IDisposable
{
    private readonly Player _player = new();

    public MirrorTests() => _player.Host.Get<Fonts>().Language = "ar";

    public void Dispose() => _player.Dispose();

    [Fact]
    public void RowsAndAnchorsBeginAtTheRightAndTheWorldStays()
    {
        // Only the text grows. It gets 600 - 20 - 60 - 100 - 2 * 10 = 400 units, which the
        // expected places below rest on.
        var (icon, text, number) = (new Widget { Size = new(60) }, new Widget { Grow = 1 }, new Widget { Size = new(100, 60) });
        var row = new HorizontalLayout
        {
            Anchor = Anchor.TopLeft, Position = new(40, -20), Size = new(600, 60), Spacing = 10, Padding = new(20, 0, 0, 0),
            Children = [icon, text, number],
        };
        var (compass, caption) =
            (new Widget { Anchor = Anchor.TopLeft, Size = new(50) }, new Widget { Anchor = Anchor.TopLeft, Size = new(30) });
        var map = new Widget
        {
            Anchor = Anchor.BottomLeft, Size = new(300), KeepsSides = true,
            Children = [compass, new Widget { Anchor = Anchor.BottomEdge, Height = 30, KeepsSides = false, Children = [caption] }],
        };
        _player.Show(new Widget { Anchor = Anchor.Fill, Children = [row, map] });
        // The row begins at 1920 - 40 - 600 = 1280. From its right end at 1880 follow the padding
        // of 20 and the icon at 1800, then the text at 1800 - 10 - 400 = 1390 and the number at
        // 1390 - 10 - 100 = 1280.
        Assert.Equal([1280, 1800, 1390, 1280], new[] { row, icon, text, number }.Select(At));
        // The map moves to the mirrored corner, but isn't mirrored itself.
        Assert.Equal([1620, 1620, 1890], new[] { map, compass, caption }.Select(At));
        _player.Host.Get<Fonts>().Language = "de";
        _player.Step();
        // The widgets follow a change of the language with the next frame. Now the padding is at
        // the left: 40 + 20 = 60, 60 + 60 + 10 = 130, 130 + 400 + 10 = 540.
        Assert.Equal([40, 60, 130, 540, 0, 0, 0], new[] { row, icon, text, number, map, compass, caption }.Select(At));
    }

    [Fact]
    public void WhatIsSeenIsWhatIsPressed()
    {
        var pressed = new List<string>();
        var bar = new Slider { Anchor = Anchor.BottomLeft, Size = new(600, 60) };
        var list = new ScrollView
        {
            Anchor = Anchor.BottomRight, Size = new(400, 100), Horizontal = true, Vertical = false,
            Content = new Widget { Size = new(2000, 100) },
        };
        Button[] buttons =
        [
            .. new[] { "first", "second" }.Select(name => new Button { Size = new(200, 80), Clicked = () => pressed.Add(name) }),
        ];
        _player.Show(new Widget
        {
            Anchor = Anchor.Fill, Children = [new HorizontalLayout { Anchor = Anchor.TopLeft, Children = buttons }, bar, list],
        });
        // Buttons that have just appeared ignore presses for a while, and a click at a point
        // doesn't wait for them.
        _player.Step(20);
        // The first button lies at the right, from 1720 to 1920, and the second one beside it from
        // 1520.
        _player.Click(new Vector2(1900, 1060));
        _player.Click(new Vector2(1620, 1060));
        Assert.Equal(["first", "second"], pressed);
        // The slider reaches from 1320 to 1920 and counts from its right end. 150 of 600 units
        // from the left are thus about three quarters of its value.
        _player.Click(new Vector2(1320 + 150, 30));
        Assert.Equal(0.76f, bar.Value, 0.02f);
        // The left key points to the larger values here, so it adds 0.05 instead of taking it
        // away.
        _player.Press(Key.Left);
        Assert.Equal(0.81f, bar.Value, 0.02f);
        // Dragging to the right shows the content further to the left.
        _player.Drag(new(100, 50), new(200, 0));
        // The list lies at the left edge of the window. 1600 of the content's 2000 units are out
        // of sight, so 200 units are about 0.125 of the way.
        Assert.InRange(list.ScrollPosition.X, 0.1f, 0.5f);
    }

    /// <summary>Letters aren't mirrored, and neither are pictures, except those that point ahead.</summary>
    [Fact]
    public void TextsAndPicturesOnlyChangeTheirPlaces()
    {
        const string half =
            """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 40"><path d="M0 0H20V40H0z" fill="#f00"/><path d="M20 0H40V40H20z" fill="#00f"/></svg>""";
        var picture = Picture.FromSvg(half);
        _player.Show(new HorizontalLayout
        {
            Anchor = Anchor.TopLeft, Size = new(400, 100),
            Children =
            [
                new Image(picture) { Size = new(100) },
                new Image(picture.AsGround()) { Size = new(100) },
                new Panel(new PanelStyle(Color.White) { Cut = 40 }) { Size = new(100) },
            ],
        });
        var shown = Paint();
        // Red is the left half of the drawing. The plain image, from 1820 to 1920, keeps it there,
        // while the one made by AsGround, from 1720 to 1820, shows blue at its left.
        Assert.Equal(
            [(1, 0), (0, 1), (0, 1), (1, 0)],
            new[] { 1840, 1890, 1740, 1790 }.Select(x => ((int)shown.GetPixel(x, 1030).R, (int)shown.GetPixel(x, 1030).B)));
        // The panel's upper corner is cut at the end of the line, which is now at the left.
        Assert.Equal((Color.Black, Color.White), (shown.GetPixel(1624, 1074), shown.GetPixel(1715, 1074)));

        _player.Show(new Label("L", Look.Title with { Size = 300 }) { Anchor = Anchor.TopLeft, Size = new(600, 400) });
        shown = Paint();
        // Lists the columns with ink. The row shown before is still on the canvas, from 980
        // upwards, so only the heights from 680 to 969 are searched.
        var ink = Enumerable.Range(1320, 600).Where(x => Enumerable.Range(680, 290).Any(y => shown.GetPixel(x, y).R > 0.5f)).ToList();
        Assert.InRange(ink[^1], 1850, 1919);
        // The L has its vertical stroke at its left.
        Assert.True(Height(ink[0] + 10) > 3 * Height(ink[^1] - 10));

        // Counts the bright pixels of a column: many in the vertical stroke of the L, few in its
        // foot.
        int Height(int x) => Enumerable.Range(680, 290).Count(y => shown.GetPixel(x, y).R > 0.5f);
    }

    [Theory]
    [InlineData("abc def")]
    [InlineData("مرحبا بك")]
    public void AFieldIsWrittenFromTheRight(string text)
    {
        var field = _player.Show(new InputField { Anchor = Anchor.TopLeft, Size = new(600, 64) });
        _player.Click(field);
        _player.Type(text);
        // A click at the text's left end puts the caret at its start, or at its end in right-to-left text.
        _player.Click(new Vector2(1330, 1050));
        _player.Type("1");
        // Latin text still runs from left to right inside the field, so its left end is its start.
        // At the left end of Arabic text is its last letter.
        Assert.Equal(text[0] == 'a' ? $"1{text}" : $"{text}1", field.Text);
        _player.Click(new Vector2(1915, 1050));
        _player.Type("2");
        Assert.Equal(text[0] == 'a' ? $"1{text}2" : $"2{text}1", field.Text);
    }

    /// <summary>
    /// The left edge in both directions of writing, so a mirrored widget gives a larger number and
    /// not a negative one.
    /// </summary>
    private static int At(Widget widget) => (int)MathF.Round(widget.Placement.GetBounds().X);

    /// <summary>
    /// Whatever no widget covers stays black, which the check of the panel's cut corner relies on.
    /// </summary>
    private SoftwareRenderer Paint()
    {
        _player.Step(12);
        var picture = new SoftwareRenderer(1920, 1080);
        picture.Clear(Color.Black);
        picture.Draw(_player.Display);
        return picture;
    }
}
