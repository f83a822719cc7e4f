using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Widgets;

/// <summary>Columns under their titles, with a row for each item; thousands of them cost no more than those that are seen.</summary>
public sealed class Table<T> : Widget
{
    private const float HeadHeight = 44;

    private readonly Source _source;
    private readonly RecyclingList _rows;
    private readonly Widget _head;

    public Table(IReadOnlyList<TableColumn> columns, Action<TableRow, T> fill)
    {
        _source = new(columns, fill);
        Children =
        [
            _head = new Widget
            {
                Anchor = Anchor.TopEdge, Height = HeadHeight,
                Components = { TableColumn.MakeLayout() },
                Children =
                [
                    .. columns.Select(
                        c => c.MakeCell(new Label(c.Title, Look.Small) { Anchor = Anchor.Fill, Align = c.Align, Wraps = false })),
                ],
            },
            _rows = new RecyclingList(_source) { Anchor = Anchor.Fill, Margins = new(0, HeadHeight, 0, 0), Spacing = 7 },
        ];
    }

    /// <summary>What is shown. The list stays where it was scrolled to.</summary>
    public IReadOnlyList<T> Items
    {
        get => _source.Items;
        set
        {
            var isSameLength = value.Count == _source.Items.Count;
            _source.Items = value;
            if (!isSameLength)
                _rows.Reload();
            else
                FillAgain();
        }
    }

    /// <summary>Told which item was pressed.</summary>
    public Action<T>? Pressed
    {
        get => _source.Pressed;
        set
        {
            _source.Pressed = value;
            FillAgain();
        }
    }

    /// <summary>Opens the list with one of its items in the middle.</summary>
    public void GoTo(int index) => _rows.Place = Items.Count > 1 ? index / (Items.Count - 1f) : 0;

    /// <summary>The titles stand over their columns, also when the rows leave room for the scroll bar.</summary>
    protected override void OnFrame() => _head.Margins = new(0, 0, _rows.Width - _rows.Content.Width, 0);

    /// <summary>Rows that stay keep what happens to them, such as a press.</summary>
    private void FillAgain()
    {
        foreach (var (index, row) in _rows.Rows)
            _source.Fill((TableRow)row, index);
    }

    private sealed class Source(IReadOnlyList<TableColumn> columns, Action<TableRow, T> fill) : IRowSource
    {
        public IReadOnlyList<T> Items { get; set; } = [];

        public Action<T>? Pressed { get; set; }

        public int RowCount => Items.Count;

        public float GetRowHeight(int index) => 66;

        public Widget GetRow(RecyclingList list, int index)
        {
            var row = list.Take(() => new TableRow(columns));
            Fill(row, index);
            return row;
        }

        public void Fill(TableRow row, int index)
        {
            row.Clicked = Pressed == null ? null : () => Pressed(Items[index]);
            fill(row, Items[index]);
        }
    }
}
