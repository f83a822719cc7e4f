/*
 * Tests the scrolling lists against a simulated user: RecyclingList, which asks an IRowSource for
 * the rows in sight, and ScrollView, which moves one content widget. Each test shows a list
 * through Player, posts drags, touches, wheel turns or keys, lets frames pass, and then reads
 * Content.Position or the rows. Y points upwards and the lists stand in the middle of a window of
 * 1920 by 1080, so one that is 500 high reaches from 290 to 790. A positive Content.Position.Y
 * means that the list is scrolled away from its beginning.
 */
using System.Numerics;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;

namespace Duskroll.Engine.Tests.Interface;

public sealed class ListTests : IDisposable
{
    private readonly Player _player = new();
    private readonly List<string> _log = [];

    public void Dispose() => _player.Dispose();

    [Fact]
    public void OnlyTheRowsInSightExistAndAreUsedAgain()
    {
        var source = new Numbers(1000);
        var list = _player.Show(new RecyclingList(source) { Size = new(400, 500) });
        // Even rows are 50 high and odd ones 100, so rows 0 to 6 take 50 + 100 + 50 + 100 + 50 +
        // 100 + 50 = 500, just the height of the list. Row 7 would begin at its lower edge.
        Assert.Equal([0, 1, 2, 3, 4, 5, 6], Shown(list));
        Assert.Equal("6", ((Label)list.Rows[6].Row).Text);
        list.ScrollTo(500, atOnce: true);
        Assert.Equal(500, Shown(list)[0]);
        Assert.Equal(list.Placement.GetBounds().Top, ((Label)list.Rows.Single(r => r.Index == 500).Row).Placement.GetBounds().Top, 1);
        list.Reload(1);
        Assert.Equal(999, Shown(list)[^1]);
        // The source shrinks while the list stands at row 999. Reload has to bring it back to rows
        // that still exist.
        source.RowCount = 2;
        list.Reload();
        _player.Step(60);
        Assert.Equal([0, 1], Shown(list));
        // Three distant places were shown, but the labels of one place serve the next, so the
        // factory runs only a few times.
        Assert.True(source.Made < 20);
    }

    [Fact]
    public void AFlungListRollsOnAndComesBackFromItsEnd()
    {
        var list = _player.Show(new RecyclingList(new Numbers(100)) { Size = new(400, 500) });
        // The hand moves 40 units in each frame of 0.02 seconds and lets go without a pause, so
        // the list still has speed when Drag returns.
        _player.Drag(new(960, 450), new(0, 200));
        var dropped = list.Content.Position.Y;
        _player.Step(50);
        Assert.True(list.Content.Position.Y > dropped + 100);
        list.Place = 0;
        // At its beginning the list can be pulled too far, below zero, but must settle at exactly
        // 0 within two seconds.
        _player.Drag(new(960, 600), new(0, -200));
        Assert.True(list.Content.Position.Y < -20);
        _player.Step(100);
        Assert.Equal(0, list.Content.Position.Y);
        _player.Devices.Post(InputEvent.MouseWheel(new(960, 540), new(0, -1)));
        _player.Step(100);
        Assert.Equal(120, list.Content.Position.Y, 1);
    }

    /// <summary>A fling goes equally far whatever the frame rate, and however often the mouse or the touch screen reports. The next touch
    /// stops the list and presses nothing.</summary>
    [Theory]
    [InlineData(15, 1)]
    [InlineData(30, 1)]
    [InlineData(30, 4)]
    [InlineData(60, 16)]
    [InlineData(150, 1)]
    public void AFlingGoesAsFarAsTheHandMeans(int frames, int reports)
    {
        // The divisor of the touch's duration: the finger moves for 1/5 second at 1000 units a
        // second, which makes 200 units in each case. With 30 frames and 4 reports these are 24
        // moves of 8.33 units.
        const int Time = 5;
        var rows = new RowList<Button>(() => new Button { Height = 100, Clicked = () => _log.Add("clicked") });
        rows.Show(Enumerable.Range(0, 50).ToList(), (row, i) => row.Text = $"{i}");
        var view = _player.Show(new ScrollView { Size = new(400, 500), Content = rows });
        Assert.InRange(Fling(), 290, 420);
        Fling(stops: true);
        Assert.Empty(_log);
        _player.Click(rows[9]);
        Assert.Single(_log);

        // Returns how far the content rolls in the three seconds after the finger has left,
        // without the way of the drag itself.
        float Fling(bool stops = false)
        {
            var at = new Vector2(960, 400);
            _player.Devices.Post(InputEvent.TouchDown(0, at));
            _player.Step(1, 1.0 / frames);
            for (var i = 1; i <= frames * reports / Time; i++)
            {
                _player.Devices.Post(InputEvent.TouchMove(0, at += new Vector2(0, 1000f / frames / reports)));
                // Runs a frame after each full set of reports except the last, which shares its
                // frame with the release. The speed must come out right there too.
                if (i % reports == 0 && i < frames * reports / Time)
                    _player.Step(1, 1.0 / frames);
            }
            _player.Devices.Post(InputEvent.TouchUp(0, at));
            _player.Step(1, 1.0 / frames);
            var dropped = view.Content.Position.Y;
            if (stops)
            {
                // The list still rolls here. It must stand exactly where it was dropped for as
                // long as the finger rests on it.
                _player.Devices.Post(InputEvent.TouchDown(0, at));
                _player.Step(10);
                Assert.Equal(dropped, view.Content.Position.Y);
                _player.Devices.Post(InputEvent.TouchUp(0, at));
            }
            _player.Step(3 * frames, 1.0 / frames);
            return view.Content.Position.Y - dropped;
        }
    }

    /// <summary>The player flings a list, and then turns the wheel to where he wants it.</summary>
    [Fact]
    public void AClickCountsAgainAfterTheWheelHasEndedAFling()
    {
        var rows = new RowList<Button>(() => new Button { Height = 100, Clicked = () => _log.Add("clicked") });
        rows.Show(Enumerable.Range(0, 50).ToList(), (row, i) => row.Text = $"{i}");
        _player.Show(new ScrollView { Size = new(400, 500), Content = rows });
        _player.Drag(new(960, 400), new(0, 300));
        // Drag has run only the frame of the release, so the wheel meets a list in full motion.
        _player.Devices.Post(InputEvent.MouseWheel(new(960, 540), new(0, -1)));
        _player.Step(100);
        _player.Click(new Vector2(960, 540));
        Assert.Single(_log);
    }

    [Fact]
    public void AListBringsIntoViewWhatTheKeyboardReaches()
    {
        var rows = new RowList<Button>(() => new Button { Height = 100 });
        rows.Show(Enumerable.Range(0, 20).ToList(), (row, i) => row.Text = $"{i}");
        var view = _player.Show(new ScrollView { Size = new(400, 500), Content = rows });
        // The first press enters the list at row 0, so ten presses reach row 9, which lies below
        // the 500 units in sight at the start.
        for (var i = 0; i < 10; i++)
            _player.Press(Key.Down);
        _player.Step(60);
        Assert.Same(rows[9], Focus.Current.Control);
        var (row, frame) = (rows[9].Placement.GetBounds(), view.Placement.GetBounds());
        Assert.True(row.Y >= frame.Y && row.Top <= frame.Top);
    }

    [Fact]
    public void EachOfTwoNestedListsTakesTheDragAlongItsWay()
    {
        var strip = new ScrollView
        {
            Height = 200, Horizontal = true, Vertical = false,
            Content = new HorizontalLayout { Children = [.. Enumerable.Range(0, 10).Select(_ => new Panel { Size = new(200, 200) })] },
        };
        var page = _player.Show(new ScrollView
        {
            Size = new(600, 500),
            Content = new VerticalLayout { Children = [strip, .. Enumerable.Range(0, 10).Select(_ => new Panel { Height = 200 })] },
        });
        // The strip is the topmost 200 units of the page, from 590 to 790, so both drags begin on
        // it. Only their main direction decides which of the two lists moves.
        _player.Drag(new(960, 700), new(-150, 20));
        _player.Step(100);
        Assert.True(strip.Content.Position.X < -100);
        Assert.Equal(0, page.Content.Position.Y);
        _player.Drag(new(960, 700), new(20, 100));
        Assert.True(page.Content.Position.Y > 50);
    }

    /// <summary>
    /// Sorted, so that the tests don't depend on the order in which the list keeps its rows.
    /// </summary>
    private static int[] Shown(RecyclingList list) => [.. list.Rows.Select(r => r.Index).Order()];

    private sealed class Numbers(int count) : IRowSource
    {
        public int Made { get; private set; }

        public int RowCount { get; set; } = count;

        public float GetRowHeight(int index) => index % 2 == 0 ? 50 : 100;

        public Widget GetRow(RecyclingList list, int index)
        {
            // Take runs the factory only if there is no label to use again, so Made counts the
            // labels and not the calls of GetRow.
            var row = list.Take(() =>
            {
                Made++;
                return new Label();
            });
            // A label that is used again still has the text of its former row, so it is set each
            // time.
            row.Text = $"{index}";
            return row;
        }
    }
}
