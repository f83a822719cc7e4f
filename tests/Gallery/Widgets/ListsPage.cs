/*
 * Shows a list with a few rows, a recycling list with thousands, a sideways scrolling row, and
 * gauges and images at various fill levels. Make places them all on one canvas. Row and Chat
 * supply the content of the two lists: Row is a widget filled through Show, while Chat hands out
 * labels by index on request.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Gallery.Widgets;

/// <summary>Scrolling and recycling lists, layouts, bars and partly filled images.</summary>
public sealed class ListsPage : GalleryPage
{
    public override string Name => "widgets/lists";

    public override void Make(Scene scene)
    {
        var rows = new RowList<Row>(() => new Row());
        // The divisor is a float, since whole-number division would give 0 for all but the last
        // row; mission 3 gets 0.25. Twelve rows of 90 exceed the view's height of 600, so there is
        // something to scroll.
        rows.Show(Enumerable.Range(1, 12).ToList(), (row, i) => row.Show($"Mission {i}", i / 12f));
        scene.Add(new Canvas
        {
            Children =
            [
                new Panel(Look.Window) { Anchor = Anchor.Fill, Margins = new(40) },
                new ScrollView { Anchor = Anchor.TopLeft, Position = new(90, -90), Size = new(560, 600), Content = rows },
                new RecyclingList(new Chat()) { Anchor = Anchor.TopLeft, Position = new(690, -90), Size = new(560, 600), Spacing = 8 },
                new ScrollView
                {
                    Anchor = Anchor.BottomLeft, Position = new(90, 90), Size = new(1160, 220), Horizontal = true, Vertical = false,
                    Content = new HorizontalLayout
                    {
                        Spacing = 14,
                        Children = [.. Enumerable.Range(1, 12).Select(i => new Button($"Tank {i}", Look.Tile) { Size = new(220, 200) })],
                    },
                },
                new VerticalLayout
                {
                    Anchor = Anchor.TopRight, Position = new(-90, -90), Width = 480, Spacing = 24, Children = [.. Fills()],
                },
            ],
        });
    }

    private static IEnumerable<Widget> Fills()
    {
        yield return new Gauge { Value = 0.7f, Height = 32, Color = Look.Good };
        yield return new Gauge { Value = 0.35f, Height = 20 };
        // An almost empty gauge, to show how the bar looks when its fill is very short.
        yield return new Gauge { Value = 0.02f };
        // Goes through the enum's values, so a newly added fill mode appears here by itself. Each
        // is drawn at 30% and 60%, and the grey variant is shown with ToLeft only.
        foreach (var fill in Enum.GetValues<ImageFill>())
        {
            yield return new HorizontalLayout
            {
                Spacing = 20,
                Children =
                [
                    new Image(_star) { Size = new(90, 90), Fill = fill, FillAmount = 0.3f },
                    new Image(_star) { Size = new(90, 90), Fill = fill, FillAmount = 0.6f, Grey = fill == ImageFill.ToLeft },
                    new Label(fill.ToString(), Look.Note),
                ],
            };
        }
    }

    private static readonly Picture _star = Picture.FromSvg("""
        <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100"><path d="M50 6 l13 28 31 4 -23 22 6 31 -27 -15 -27 15 6 -31 -23 -22 31 -4z" fill="#f2a33a"/></svg>
        """);

    private sealed class Row : Panel
    {
        /// <summary>
        /// Both fields are assigned in Build, so Show may only be called on a row that has been
        /// built.
        /// </summary>
        private Label _name = null!;
        private Gauge _progress = null!;

        public Row() : base(Look.Row) => Height = 90;

        public void Show(string name, float progress) => (_name.Text, _progress.Value) = (name, progress);

        protected override void Build() => Children =
        [
            _name = new Label(Look.Strong) { Anchor = Anchor.Left, Position = new(28, 0) },
            _progress = new Gauge { Anchor = Anchor.Right, Position = new(-28, 0), Width = 200 },
        ];
    }

    private sealed class Chat : IRowSource
    {
        public int RowCount => 5000;

        /// <summary>
        /// Has to use the same rule as GetRow: indexes divisible by 3 hold the long text and get
        /// 110 for two lines, the others 60. If the rules differed, long messages would not fit
        /// their rows.
        /// </summary>
        public float GetRowHeight(int index) => index % 3 == 0 ? 110 : 60;

        public Widget GetRow(RecyclingList list, int index)
        {
            // Take may hand back a label that showed another message and calls the factory only
            // when it needs a new one. Alignment and text are therefore set on each call, and
            // nothing may be assumed about the old content.
            var row = list.Take(() => new Label());
            row.Align = Anchor.TopLeft;
            row.Text = index % 3 == 0
                ? $"<color=#30D7FF>Mara:</color> message {index}, which is long enough for two lines of text"
                : $"<color=#FF5D00>Vex:</color> message {index}";
            return row;
        }
    }
}
