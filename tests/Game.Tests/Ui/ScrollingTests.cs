/*
 * Moves scrolling widgets with simulated drags, wheel turns and direct calls, and checks where
 * their content comes to rest. The carousel tests share MakeCarousel, which reports each selection
 * into _selected, and AssertInMiddle. The other tests build their own view around one scrolling
 * component. The player must step after an input, since content glides to its place over many
 * frames.
 */
using System.Numerics;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Tests.Interface;
using Duskroll.Ui.Unused;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Ui;

public sealed class ScrollingTests : IDisposable
{
    private readonly Player _player = new();
    private readonly List<int> _selected = [];

    public void Dispose() => _player.Dispose();

    [Fact]
    public void ACarouselRestsWithTheChosenItemInTheMiddle()
    {
        var (selection, items) = MakeCarousel();
        selection.SetUp(items, 2);
        // SetUp puts the item in the middle at once, before any frame. The selection is reported
        // with the frames that follow.
        AssertInMiddle(items[2]);
        _player.Step(2);
        Assert.Equal([2], _selected);
        selection.SelectedOnClick(5);
        // Ten frames in, the carousel is still on its way to item 5. It reports an item when it
        // has arrived, not when it is clicked.
        _player.Step(10);
        Assert.Equal([2], _selected);
        _player.Step(40);
        Assert.Equal([2, 5], _selected);
        AssertInMiddle(items[5]);
        _player.Devices.Post(InputEvent.MouseWheel(new(960, 540), new(0, 1)));
        _player.Step(40);
        Assert.Equal([2, 5, 4], _selected);
    }

    // The tutorial highlights cards in lists that the player may scroll.
    [Fact]
    public void AControlIsHighlightedOnlyWithinItsList()
    {
        var item = new Panel { Height = 200 };
        var list = new ScrollView
        {
            Size = new(600, 400), Content = new VerticalLayout { Children = [item, new Panel { Height = 900 }] },
        };
        _player.Host.Scenes.Current.Add(new Canvas { Children = [list] });
        _player.Step();
        Assert.True(Spotlight.CanSee(item));
        // Zero is the bottom end. The content is 1100 high in a view of 400, so going there moves
        // it by 700 and takes the card of 200 at its top out of sight.
        list.ScrollPosition = new(0, 0);
        _player.Step();
        Assert.False(Spotlight.CanSee(item));
    }

    [Fact]
    public void ADraggedCarouselTakesTheNearestAndAFlickOneMore()
    {
        var (selection, items) = MakeCarousel();
        selection.SetUp(items, 2);
        // Items are 200 wide, so 230 to the left is a little over one item, and the nearest to the
        // middle is item 3.
        _player.Drag(new(960, 540), new(-230, 0));
        _player.Step(60);
        AssertInMiddle(items[3]);
        selection.Momentum = true;
        _player.Drag(new(960, 540), new(-120, 0));
        _player.Step(60);
        AssertInMiddle(items[4]);
        // Pulls far past the start, so the carousel has to stop at item 0. The items it passes on
        // the way aren't reported.
        _player.Drag(new(960, 540), new(2000, 0), 20);
        _player.Step(100);
        AssertInMiddle(items[0]);
        Assert.Equal([2, 3, 4, 0], _selected);
    }

    [Fact]
    public void ACarouselNeverRestsAtAHiddenItem()
    {
        var (selection, items) = MakeCarousel();
        foreach (var hidden in items.Take(3))
            hidden.Active = false;
        // The index counts hidden items too: 3 is the first visible one here.
        selection.SetUp(items, 3);
        _player.Drag(new(960, 540), new(600, 0), 20);
        _player.Step(60);
        AssertInMiddle(items[3]);
        _player.Drag(new(960, 540), new(-230, 0));
        _player.Step(60);
        _player.Devices.Post(InputEvent.MouseWheel(new(960, 540), new(0, 1)));
        _player.Step(60);
        // Item 3 is already the first visible one, so this turn changes nothing and adds no entry.
        // The four entries come from SetUp, the two drags and the first turn.
        _player.Devices.Post(InputEvent.MouseWheel(new(960, 540), new(0, 1)));
        _player.Step(60);
        Assert.Equal([3, 3, 4, 3], _selected);
    }

    [Fact]
    public void ARecyclingListComesToRestAtARow()
    {
        var list = new RecyclingList(new Rows()) { Size = new(400, 500) };
        list.Components.Add(new SnapController { Scroller = list });
        _player.Show(list);
        // Pulls the list down at its upper end, where there is nothing to show, so it must spring
        // back to 0.
        _player.Drag(new(960, 540), new(0, -270), 20);
        _player.Step(60);
        Assert.Equal(0, list.Content.Position.Y, 1);
        _player.Drag(new(960, 540), new(0, 270), 20);
        _player.Step(100);
        Assert.True(list.Content.Position.Y > 200);
        Assert.Equal(0, list.Content.Position.Y % 100, 1);
    }

    /// <summary>
    /// Five pages lie a quarter apart. 0.6 × 4 = 2.4 goes to page 2, or 0.5, and 0.65 × 4 = 2.6 to
    /// page 3, or 0.75. Halfway, 0.625 × 4 = 2.5 goes to the even number 2.
    /// </summary>
    [Theory]
    [InlineData(0.6f, 0.5f)]
    [InlineData(0.625f, 0.5f)]
    [InlineData(0.65f, 0.75f)]
    public void PagesComeToRestAtAWholeOne(float released, float expected)
    {
        var view = new ScrollView { Size = new(400, 300), Horizontal = true, Vertical = false, Content = new Widget { Width = 2000 } };
        var snap = new SnapScroll { ScrollRect = view, ItemCount = 5 };
        view.Components.Add(snap);
        _player.Show(view);
        view.ScrollPosition = new(released, 0);
        snap.OnDragEnd(new PointerEvent(-1));
        _player.Step(20);
        Assert.Equal(expected, view.ScrollPosition.X, 3);
    }

    [Fact]
    public void AnItemIsBroughtToTheMiddleInItsShareOfTheTime()
    {
        var target = new Panel { Anchor = Anchor.TopLeft, Position = new(0, -1000), Size = new(100, 100) };
        var view = new ScrollView { Size = new(400, 500), Content = new Widget { Height = 2500, Children = [target] } };
        var animator = new ScrollAnimator { ScrollRect = view, Mask = view };
        view.Components.Add(animator);
        _player.Show(view);
        // The view of 500 can move by 2000 over a content of 2500. Bringing the target to the
        // middle takes roughly 0.4 of that, from 1 to about 0.6, and so about 0.4 of the time
        // given for the whole way.
        animator.AnimateTo(target, 1);
        _player.Step(15);
        Assert.InRange(view.ScrollPosition.Y, 0.65f, 0.75f);
        _player.Step(10);
        Assert.Equal(view.Placement.GetBounds().Centre.Y, target.Placement.GetBounds().Centre.Y, 0);
    }

    /// <summary>
    /// The first drag goes mostly up and moves the outer page alone. The second goes mostly
    /// sideways and moves the inner strip alone.
    /// </summary>
    [Theory]
    [InlineData(20, 60, 0, 1)]
    [InlineData(-80, 10, 1, 0)]
    public void NestedListsShareDragsByTheirWay(float x, float y, int list, int page)
    {
        var strip = new ScrollView { Height = 300, Horizontal = true, Vertical = false, Content = new Widget { Width = 3000 } };
        strip.Components.Add(new HorizontalScroll());
        var outer = _player.Show(
            new ScrollView { Size = new(600, 500), Content = new VerticalLayout { Children = [strip, new Widget { Height = 2000 }] } });
        // The outer view reaches from 290 to 790 around the centre at 540, with y pointing up. The
        // strip fills its top 300, from 490 on, so the drag starts within both.
        _player.Drag(new(960, 700), new(x, y));
        Assert.Equal((list, page), (strip.Content.Position.X == 0 ? 0 : 1, outer.Content.Position.Y == 0 ? 0 : 1));
        Assert.True(strip.Enabled && outer.Enabled);
    }

    private (ScrollViewSelection Selection, List<Widget> Items) MakeCarousel()
    {
        var items = Enumerable.Range(0, 8).Select(_ => (Widget)new Panel { Size = new(200, 200) }).ToList();
        var view = new ScrollView
        {
            Size = new(900, 200), Horizontal = true, Vertical = false, Content = new HorizontalLayout { Children = items },
        };
        var selection = new ScrollViewSelection { EventTankSelected = _selected.Add };
        view.Components.Add(selection);
        _player.Show(view);
        return (selection, items);
    }

    private void AssertInMiddle(Widget item) => Assert.Equal(960, item.Placement.GetBounds().Centre.X, 0);

    private sealed class Rows : IRowSource
    {
        public int RowCount => 50;

        /// <summary>
        /// Equal heights of 100 let the test recognise a row's edge by the remainder of the
        /// position.
        /// </summary>
        public float GetRowHeight(int index) => 100;

        public Widget GetRow(RecyclingList list, int index) => list.Take<Widget>();
    }
}
