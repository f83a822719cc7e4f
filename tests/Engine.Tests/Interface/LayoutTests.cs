/*
 * Checks where widgets end up, when they are measured and painted again, and how canvases are
 * stacked. Each test shows a tree of widgets on a display of 1280 by 720 pixels and reads the
 * result after the player's steps. Expected places are mostly in the canvas's units, into which
 * InUnits converts the pixel bounds. The last two classes are widgets that throw or take notes
 * when the layout calls them.
 */
using System.Numerics;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Engine.Tests.Interface;

public sealed class LayoutTests : IDisposable
{
    private readonly Player _player = new(1280, 720);

    public void Dispose() => _player.Dispose();

    [Fact]
    public void AnchorsHoldOnToThePartOfTheParentTheyName()
    {
        var corner = new Widget { Anchor = Anchor.TopLeft, Position = new(40, -140), Size = new(300, 60) };
        var strip = new Widget { Anchor = Anchor.BottomEdge, Margins = new(10, 0, 30, 5), Height = 50 };
        var inner = new Widget { Anchor = Anchor.Fill, Margins = new(20) };
        // The display is 1920 by 1080 units, so the centred window spans 460 to 1460 across and
        // 190 to 890 upwards. The sums below start from these edges.
        var window = _player.Show(new Widget { Size = new(1000, 700), Children = [corner, strip, inner] });
        Assert.Equal(new Rect(460 + 40, 890 - 140 - 60, 300, 60), InUnits(corner));
        // The margins are left, top, right and bottom: 10 and 30 off the width leave 960, and the
        // strip lies 5 above the lower edge.
        Assert.Equal(new Rect(460 + 10, 190 + 5, 960, 50), InUnits(strip));
        Assert.Equal(new Rect(480, 210, 960, 660), InUnits(inner));
        window.Size = new(1200, 700);
        Assert.Equal(new Rect(360 + 10, 195, 1160, 50), InUnits(strip));
        window.Scale = 0.5f;
        // The inner widget is 1200 less two margins of 20, which is 1160, and the scale halves it.
        Assert.Equal(580, InUnits(inner).Width);
        _player.Display.Resize(1920, 1440);
        // These two compare pixels, not units: the canvas fills the new display, and the window
        // stays in its middle.
        Assert.Equal(new Rect(0, 0, 1920, 1440), _player.Canvas.Placement.GetBounds());
        Assert.Equal(new Vector2(960, 720), new Vector2(window.Object.Position.X, window.Object.Position.Y));
    }

    [Fact]
    public void AStackFollowsItsContent()
    {
        var text = new Label("One line");
        var hidden = new Widget { Size = new(500, 500), Active = false };
        var grown = new Widget { Grow = 1 };
        var stack = new VerticalLayout
        {
            Padding = new(10), Spacing = 5, Width = 400,
            Children = [new Widget { Height = 30 }, text, hidden, new Widget { Size = new(100, 20) }],
        };
        _player.Show(stack);
        // Two paddings of 10, two gaps of 5, and the fixed heights 30 and 20. The inactive widget
        // adds neither its height nor a gap.
        Assert.Equal(20 + 10 + 50 + text.Height, stack.Height, 2);
        var before = stack.Height;
        text.Text = string.Join(' ', Enumerable.Repeat("word", 40));
        Assert.True(stack.Height > before + 60);
        hidden.Active = true;
        // The text has added more than 60, and the widget adds its 500 and one more gap of 5.
        Assert.True(stack.Height > before + 560);
        var last = new Widget { Size = new(50, 40) };
        _player.Show(
            new HorizontalLayout { Size = new(500, 60), Spacing = 10, Children = [new Widget { Size = new(100, 40) }, grown, last] });
        // The growing widget gets what is left of the width: 500 less 100, 50 and two gaps of 10.
        // It has no height of its own and is stretched to 60.
        Assert.Equal(new Vector2(330, 60), grown.Rect.Size);
        Assert.Equal(250 - 25, last.Object.LocalPosition.X);
        grown.Active = false;
        // Without a growing widget the row is packed from the left: after 100 and one gap, the
        // last one's centre is 25 further on.
        Assert.Equal(-250 + 110 + 25, last.Object.LocalPosition.X);
    }

    /// <summary>Widgets with a fixed width keep it.</summary>
    [Fact]
    public void TextsGiveWayWhereALineIsTooLong()
    {
        var text = new Label("A few words that need more room than there is") { Wraps = false };
        var line = new HorizontalLayout { Spacing = 10, Stretch = false, Children = [new Widget { Size = new(60) }, text] };
        _player.Show(new VerticalLayout { Size = new(360, 100), Stretch = false, Children = [line] });
        // The line may take the column's 360; the fixed 60 and the gap of 10 leave 290 for the
        // text, which shrinks as it can't wrap.
        Assert.Equal(new Vector2(360, 290), new(line.Width, text.Width));
        Assert.InRange(text.Shrinkage, 0.4f, 0.9f);
        Assert.True(text.Fits);
    }

    /// <summary>Cards shrink until they fit, for any number of cards and any size, and the search for the scale ends.</summary>
    [Theory]
    [InlineData(0, 400)]
    [InlineData(1, 0)]
    [InlineData(40, 20)]
    [InlineData(40, 400)]
    public void CardsFitIntoAnyRoom(int count, int height)
    {
        var grid = new CardGrid { Size = new(1200, height), Children = [.. Enumerable.Range(0, count).Select(static _ => new Widget())] };
        _player.Show(grid);
        var room = InUnits(grid);
        // Without cards this passes by itself, and without height each place is accepted. Those
        // cases only show that the layout comes to an end.
        Assert.All(grid.Children, card =>
        {
            // One unit of tolerance allows for rounding in the scale that was found.
            var place = InUnits((Widget)card);
            Assert.True(height == 0
                || (place.X >= room.X - 1 && place.Right <= room.Right + 1 && place.Y >= room.Y - 1 && place.Top <= room.Top + 1));
        });
    }

    [Theory]
    [InlineData(0, 0, 4, 3)]
    [InlineData(3, 0, 3, 4)]
    [InlineData(0, 2, 5, 2)]
    public void AGridTakesTheCellsItIsToldTo(int columns, int rows, int expectedColumns, int expectedRows)
    {
        // With neither count given, the width decides: four cells and three gaps take 460 of 480,
        // a fifth would need 580. Ten widgets then make three rows. Two fixed rows make five
        // columns, even though these are wider than the grid.
        var grid = new GridLayout
        {
            Size = new(480, 600), CellSize = new(100, 80), Spacing = new(20, 10), Columns = columns, Rows = rows,
            Children = [.. Enumerable.Range(0, 10).Select(_ => new Widget())],
        };
        _player.Show(grid);
        var places = grid.Children.Select(c => c.Object.LocalPosition).ToList();
        Assert.Equal(expectedColumns, places.Select(p => p.X).Distinct().Count());
        Assert.Equal(expectedRows, places.Select(p => p.Y).Distinct().Count());
        // The first cell touches the upper left corner in each case, so cells that don't fit run
        // over at the other end.
        Assert.Equal(new Vector3(-240 + 50, 300 - 40, 0), places[0]);
    }

    [Fact]
    public void WhatRestsIsNeitherPaintedNorAllocatesAnything()
    {
        var label = new Label("Score 1");
        _player.Show(new VerticalLayout { Children = [label, .. Enumerable.Range(0, 100).Select(i => new Button($"Button {i}"))] });
        // Lets the first layout and painting settle, so that only frames without any change are
        // measured.
        _player.Step(5);
        var painted = _player.Display.Paintings[0].Version;
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 20; i++)
            _player.Host.Step();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        Assert.Equal(painted, _player.Display.Paintings[0].Version);
        label.Text = "Score 2";
        _player.Step();
        Assert.NotEqual(painted, _player.Display.Paintings[0].Version);
        // The first round isn't measured, since what is allocated once and then reused may still
        // be made here.
        Move();
        before = GC.GetAllocatedBytesForCurrentThread();
        Move();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        void Move()
        {
            for (var i = 0; i < 20; i++)
            {
                label.Position = new(i, 0);
                _player.Host.Step();
            }
        }
    }

    [Fact]
    public void AWidgetHearsOfItsNewSizeBeforeItIsPainted()
    {
        var listener = new Listener { Anchor = Anchor.Fill };
        var frame = _player.Show(new Widget { Size = new(200, 100), Children = [listener] });
        // The size is noted once, not once for each pass of the layout.
        Assert.Equal([new Vector2(200, 100)], listener.Sizes);
        frame.Width = 300;
        _player.Step(3);
        Assert.Equal([new(200, 100), new Vector2(300, 100)], listener.Sizes);
    }

    [Fact]
    public void AWidgetThatThrowsSparesTheOthers()
    {
        var log = new List<string>();
        // Keeps the part before the first colon and space, which names the step and the widget
        // without the exception.
        _player.Host.Logged += (_, text) => log.Add(text.Split(": ")[0]);
        var broken = _player.Show(new Broken());
        var sound = _player.Show(new Button("Go") { Position = new(300, 0), Clicked = () => log.Add("clicked") });
        _player.Click(broken);
        _player.Click(sound);
        var name = "Broken (Canvas/Broken)";
        // An error may be logged again in later frames, so repeated lines are dropped; the order
        // of first appearance remains.
        Assert.Equal(
            [
                $"Error while measuring {name}",
                $"Error in the new size of {name}",
                $"Error while painting {name}",
                $"Error in PointerDown of {name}",
                "clicked",
            ],
            log.Distinct());
    }

    [Fact]
    public void CanvasesAreStackedByTheirOrder()
    {
        var raised = new Canvas { Order = 2, Size = new(200, 200), Children = [new Panel { Anchor = Anchor.Fill }] };
        var below = _player.Show(new Widget { Size = new(400, 400), Children = [raised, new Panel { Size = new(300, 300) }] });
        var middle = new Canvas { Order = 1, Children = [new Panel { Size = new(250, 250) }] };
        _player.Host.Scenes.Current.Add(middle);
        _player.Step();
        // The player's own canvas, the middle one and the nested one, which has a painting to
        // itself because of its order.
        Assert.Equal(3, _player.Display.Paintings.Count);
        Assert.Same(raised.Object, _player.Display.GetTop(new(640, 360))!.Parent);
        var painted = _player.Display.Paintings[2].Version;
        // The nested canvas is painted apart from its parent but still fades with it, so its
        // painting must change as well.
        below.Alpha = 0.5f;
        _player.Step();
        Assert.NotEqual(painted, _player.Display.Paintings[2].Version);
        // Without an order of its own the nested canvas is no longer above the middle one. The
        // next line asks before any step, so this must hold at once.
        raised.Order = null;
        Assert.Same(middle.Object, _player.Display.GetTop(new(640, 360))!.Parent);
        // Switches off the canvas component of the nested widget. After the steps in which this
        // takes effect, it must not cause a new painting in each frame.
        below.Children[0].Enabled = false;
        _player.Step(3);
        painted = _player.Display.Paintings[0].Version;
        _player.Step(3);
        Assert.Equal(painted, _player.Display.Paintings[0].Version);
    }

    /// <summary>
    /// Divides pixels by the pixels per unit, here 2/3, so the window's left edge at 306.67 pixels
    /// becomes 460. Rounding to two decimals lets the results be compared exactly.
    /// </summary>
    private Rect InUnits(Widget widget)
    {
        var bounds = widget.Placement.GetBounds();
        var scale = _player.Display.PixelsPerUnit;
        return new(Round(bounds.X), Round(bounds.Y), Round(bounds.Width), Round(bounds.Height));

        float Round(float value) => MathF.Round(value / scale, 2);
    }

    /// <summary>
    /// Throws in each call that the layout, the painter and the pointer make, so that one widget
    /// covers all four places where errors are caught.
    /// </summary>
    private sealed class Broken : Button
    {
        protected internal override float MeasureWidth() => throw new InvalidOperationException();

        protected internal override void OnResized() => throw new InvalidOperationException();

        protected internal override void Paint(Painter painter) => throw new InvalidOperationException();

        /// <summary>
        /// Its size can't be relied on after the errors, so it claims each point, which makes sure
        /// that the click reaches OnPointerDown.
        /// </summary>
        protected internal override bool IsHit(Vector2 point) => true;

        public override void OnPointerDown(PointerEvent pointer) => throw new InvalidOperationException();
    }

    private sealed class Listener : Widget
    {
        public List<Vector2> Sizes { get; } = [];

        /// <summary>
        /// Notes the size that the widget has at the time of the call, so a call before the new
        /// size was set would show up as an old value.
        /// </summary>
        protected internal override void OnResized() => Sizes.Add(Rect.Size);
    }
}
