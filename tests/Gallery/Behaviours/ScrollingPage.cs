/*
 * Compares four ways to control a scroll view, one in each corner. A builder makes each view and
 * attaches its component, and Show then sets the view's anchor and margins and wraps it in a
 * titled plate of fixed size. The content is larger than the visible part, so there is something
 * to scroll. The long list gets its rows on request through Rows and Row instead of having them
 * built up front.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui.Unused;

namespace Duskroll.Gallery.Behaviours;

/// <summary>Scroll views: pages that snap, rows that snap, a horizontal list inside a page, and a map that centres its places.</summary>
public sealed class ScrollingPage : GalleryPage
{
    /// <summary>
    /// Equals the width of a view: Show makes the plate 48 wider and takes 24 off each side. If one
    /// changes the other must follow, or a page no longer fills its view.
    /// </summary>
    private const int PageWidth = 820;

    public override string Name => "behaviours/scrolling";

    public override float ShotAfter => 1.2f;

    public override void Make(Scene scene) => scene.Add(new Canvas
    {
        Children =
        [
            new Panel(new PanelStyle(Look.Steel)) { Anchor = Anchor.Fill },
            Show("SnapScroll: one page at a time", Anchor.TopLeft, new(60, -50), MakePages()),
            Show("SnapController: the list rests at a row", Anchor.TopRight, new(-60, -50), MakeRows()),
            Show("HorizontalScroll: the strip and the page share the drags", Anchor.BottomLeft, new(60, 50), MakeNested()),
            Show("ScrollAnimator: press a place", Anchor.BottomRight, new(-60, 50), MakeMap()),
        ],
    });

    private static Widget Show(string title, Anchor corner, Vector2 position, ScrollView view)
    {
        view.Anchor = Anchor.Fill;
        // Of the plate's height of 470 this takes 70 above and 24 below, which leaves the 376 that
        // MakePages uses as page height.
        view.Margins = new(24, 70, 24, 24);
        return new Panel(Look.Plate)
        {
            Anchor = corner,
            Position = position,
            Size = new(PageWidth + 48, 470),
            Children = [new Label(title, Look.Note) { Anchor = Anchor.TopLeft, Position = new(24, -20) }, view],
        };
    }

    private static ScrollView MakePages()
    {
        var pages = Enumerable.Range(1, 5)
            .Select(i => (Widget)new Panel(Look.Row) { Size = new(PageWidth, 376), Children = [new Label($"Page {i}", Look.Title)] });
        var view = new ScrollView { Horizontal = true, Vertical = false, Content = new HorizontalLayout { Children = [.. pages] } };
        // ItemCount has to match the number of panels made above.
        view.Components.Add(new SnapScroll { ScrollRect = view, ItemCount = 5 });
        return view;
    }

    private static RecyclingList MakeRows()
    {
        var list = new RecyclingList(new Rows()) { Spacing = 10 };
        list.Components.Add(new SnapController { Scroller = list });
        return list;
    }

    private static ScrollView MakeNested()
    {
        var strip = new ScrollView
        {
            Height = 170,
            Horizontal = true,
            Vertical = false,
            Content = new HorizontalLayout
            {
                Spacing = 12,
                Children = [.. Enumerable.Range(1, 12).Select(i => new Button($"{i}", Look.Tile) { Size = new(170, 160) })],
            },
        };
        // The strip's content is 2,172 wide (12 times 170 plus 11 gaps of 12) in a view of 820,
        // while the page around it scrolls vertically. A drag on the strip can thus be meant for
        // either, which this component sorts out.
        strip.Components.Add(new HorizontalScroll());
        var texts = Enumerable.Range(1, 8)
            .Select(i => (Widget)new Panel(Look.Row) { Height = 84, Children = [new Label($"Entry {i}", Look.Strong)] });
        return new ScrollView { Content = new VerticalLayout { Spacing = 12, Children = [strip, .. texts] } };
    }

    private static ScrollView MakeMap()
    {
        // Letter and number come from dividing by 8, which must equal Columns below, or the names
        // no longer match the rows. The 48 places run from A1 to F8.
        var places = Enumerable.Range(0, 48)
            .Select(i => new Button($"{(char)('A' + (i / 8))}{(i % 8) + 1}", Look.Tile) { Size = new(160, 130) }).ToList();
        // Eight columns are 1,364 wide and six rows 840 high, which exceeds the view of 820 by 376
        // in both directions.
        var view = new ScrollView
        {
            Horizontal = true,
            Content = new GridLayout { CellSize = new(160, 130), Spacing = new(12, 12), Columns = 8, Children = [.. places] },
        };
        var animator = new ScrollAnimator { ScrollRect = view, Mask = view };
        view.Components.Add(animator);
        foreach (var place in places)
            place.Clicked = () => animator.AnimateTo(place, 1);
        // Index 27 is D4, as 27 / 8 is 3 with a remainder of 3. The press goes through the same
        // handler as a user's, and the delay leaves time for the view to be placed first.
        view.After(0.1f, places[27].Click);
        return view;
    }

    private sealed class Rows : IRowSource
    {
        public int RowCount => 300;

        /// <summary>
        /// The same for each row, so with the spacing of 10 a new row begins every 96.
        /// </summary>
        public float GetRowHeight(int index) => 86;

        public Widget GetRow(RecyclingList list, int index)
        {
            // A row from the list may have shown another index before, so Show must set whatever
            // depends on the index.
            var row = list.Take<Row>();
            row.Show(index);
            return row;
        }
    }

    private sealed class Row : Panel
    {
        private readonly Label _number = new(Look.Strong) { Anchor = Anchor.Left, Position = new(28, 0) };

        public Row() : base(Look.Row) => Children = [_number];

        /// <summary>
        /// The index counts from 0 and the text from 1, so the last of the 300 rows, index 299,
        /// reads "Row 300".
        /// </summary>
        public void Show(int index) => _number.Text = $"Row {index + 1}";
    }
}
