/*
 * Shows the rows of an `IRowSource` while holding widgets only for those in view. `Reload` turns
 * the row heights into a table of start offsets and sizes the content by it. Scrolling, resizing
 * and reloading all end in `Update`, which finds the visible range in that table, releases rows
 * outside it and asks the source for the missing ones. A source can call `Take` from `GetRow` to
 * reuse released rows. Changed row counts or heights need `Reload`, because `Refresh` keeps the
 * table.
 */
namespace Duskroll.Engine.Interface;

/// <summary>A virtualised list: it only has widgets for the visible rows, and reuses them. Rows may differ in height and type.</summary>
public class RecyclingList : ScrollView
{
    /// <summary>
    /// Released rows. They stay inactive children of the content until `Take` hands them out again.
    /// </summary>
    private readonly List<Widget> _spare = [];
    /// <summary>
    /// In the order in which they were shown, not by index: scrolling back appends lower indices at
    /// the end.
    /// </summary>
    private readonly List<(int Index, Widget Row)> _rows = [];
    /// <summary>
    /// Start offset of each row, leading padding included, plus one last entry for the end, so
    /// there are `Count - 1` rows. Heights 40 and 60 with spacing 10 and padding 8 give 8, 58, 128.
    /// Must stay ascending for the binary search.
    /// </summary>
    private readonly List<float> _starts = [0];
    private IRowSource? _source;
    private float _spacing;
    private Edges _padding;
    private bool _isUpdating;

    public RecyclingList(IRowSource? source = null) => _source = source;

    public IRowSource? Source
    {
        get => _source;
        set
        {
            _source = value;
            Reload(0);
        }
    }

    public float Spacing
    {
        get => _spacing;
        set
        {
            _spacing = value;
            Reload();
        }
    }

    public Edges Padding
    {
        get => _padding;
        set
        {
            _padding = value;
            Reload();
        }
    }

    /// <summary>Whether scrolling stops at the start of a row. Switching it on snaps at once.</summary>
    public bool Snaps
    {
        get;
        set
        {
            field = value;
            Snap();
        }
    }

    /// <summary>Scroll position from 0 (start) to 1 (end).</summary>
    public float Place
    {
        // Vertically, `ScrollPosition.Y` is 1 at the top, so it is reversed.
        get => Horizontal ? ScrollPosition.X : 1 - ScrollPosition.Y;
        set => ScrollPosition = Horizontal ? new(value, 1) : new(0, 1 - value);
    }

    /// <summary>The visible rows with their indices.</summary>
    public IReadOnlyList<(int Index, Widget Row)> Rows => _rows;

    /// <summary>Reads the source again. Keeps the scroll position, or sets it to <paramref name="place"/>.</summary>
    public void Reload(float? place = null)
    {
        _starts.Clear();
        var at = Horizontal ? _padding.Left : _padding.Top;
        for (var i = 0; i < (_source?.RowCount ?? 0); i++)
        {
            _starts.Add(at);
            at += _source!.GetRowHeight(i) + _spacing;
        }
        // The last offset includes a spacing that no row follows; the content size leaves it out:
        // 128 - 10 = 118.
        var end = at - (_starts.Count > 0 ? _spacing : 0);
        _starts.Add(at);
        if (Horizontal)
            Content.Width = end + _padding.Right;
        else
            Content.Height = end + _padding.Bottom;
        foreach (var (_, row) in _rows)
            Release(row);
        _rows.Clear();
        // Needs the new content size, from which the scroll limits are calculated.
        if (place is { } wanted)
            Place = wanted;
        KeepInside();
        // Needed even after a move, since an unchanged position raises no `OnScrolled`. Rows
        // already shown are skipped.
        Update();
    }

    /// <summary>Refills the visible rows, without reading their number and heights again.</summary>
    public void Refresh()
    {
        foreach (var (_, row) in _rows)
            Release(row);
        _rows.Clear();
        Update();
    }

    /// <summary>Scrolls until a row is at the start of the view.</summary>
    public void ScrollTo(int index, bool atOnce = false)
    {
        if (index < 0 || index >= _starts.Count - 1)
            return;
        var length = Horizontal ? Content.Width - Width : Content.Height - Height;
        // Without the leading padding, row 0 gives 0 and a later row stops as far from the edge as
        // row 0 does. The upper limit keeps the last rows from being pulled beyond the end.
        var start = Math.Clamp(_starts[index] - (Horizontal ? _padding.Left : _padding.Top), 0, MathF.Max(0, length));
        GlideTo(Horizontal ? new(-start, 0) : new(0, start), atOnce);
    }

    /// <summary>Returns an unused row of this type, or creates one.</summary>
    public T Take<T>(Func<T> make) where T : Widget
    {
        for (var i = _spare.Count - 1; i >= 0; i--)
        {
            // The exact type is compared, because a row of a derived type would also pass `is T`.
            if (_spare[i] is not T row || row.GetType() != typeof(T))
                continue;
            _spare.RemoveAt(i);
            return row;
        }
        var made = make();
        Content.Object.AddChild(made.Object);
        return made;
    }

    public T Take<T>() where T : Widget, new() => Take(static () => new T());

    public override void OnDragEnd(Input.PointerEvent pointer)
    {
        // Must come first: it ends the drag, without which `Snap` does nothing, and measures the
        // velocity that `Snap` reads.
        base.OnDragEnd(pointer);
        Snap();
    }

    protected internal override void OnResized() => Update();

    protected override Widget? GetAnyRow() => _rows.Count > 0 ? _rows[0].Row : null;

    protected override void OnScrolled()
    {
        Update();
        base.OnScrolled();
    }

    protected override void OnEnabled()
    {
        // The constructor only stores the source, so its rows are first read here.
        if (_rows.Count == 0)
            Reload();
    }

    /// <summary>
    /// Positive towards the end of the list; horizontal content moves to negative X on the way
    /// there.
    /// </summary>
    private float Speed => Horizontal ? -Velocity.X : Velocity.Y;

    private void Snap()
    {
        // Aims at the row nearest to where the current speed would lead in 0.2 seconds. `ScrollTo`
        // then replaces the fling with a glide.
        if (Snaps && !IsDragged && _starts.Count > 1)
            ScrollTo(FindNearest((Horizontal ? -Content.Position.X : Content.Position.Y) + (Speed * 0.2f)));
    }

    private int FindNearest(float at)
    {
        var index = Math.Clamp(FindRow(at), 0, _starts.Count - 2);
        // With starts 8, 58, 128, a distance of 40 picks row 1, as 18 is less than 32. A tie stays
        // with the earlier row.
        return index < _starts.Count - 2 && _starts[index + 1] - at < at - _starts[index] ? index + 1 : index;
    }

    /// <summary>Index of the row at a distance from the start of the content.</summary>
    private int FindRow(float at)
    {
        var index = _starts.BinarySearch(at);
        // Between two starts, the complement is the index of the next one, so 60 gives row 1.
        // Before the first start the result is -1, which callers limit.
        return index >= 0 ? index : ~index - 1;
    }

    private void Update()
    {
        // Showing a row can move or resize things and lead back here, which would change `_rows`
        // during the loops.
        if (_isUpdating || _source == null)
            return;
        _isUpdating = true;
        var start = Horizontal ? -Content.Position.X : Content.Position.Y;
        var first = Math.Max(0, FindRow(start));
        // The small deduction leaves out a row that starts exactly at the far edge of the view.
        var last = Math.Min(_starts.Count - 2, FindRow(start + (Horizontal ? Width : Height) - 0.01f));
        // Releasing comes before showing, so that these widgets can be reused at once. Backwards,
        // because entries are removed.
        for (var i = _rows.Count - 1; i >= 0; i--)
        {
            if (_rows[i].Index >= first && _rows[i].Index <= last)
                continue;
            Release(_rows[i].Row);
            _rows.RemoveAt(i);
        }
        for (var index = first; index <= last; index++)
        {
            if (!HasRow(index))
                Show(index);
        }
        _isUpdating = false;
    }

    private bool HasRow(int index)
    {
        foreach (var row in _rows)
        {
            if (row.Index == index)
                return true;
        }
        return false;
    }

    private void Show(int index)
    {
        Widget row;
        try
        {
            row = _source!.GetRow(this, index);
        }
        catch (Exception e)
        {
            // The row's space stays empty, the other rows still appear, and the next `Update`
            // tries again.
            Log.Error($"Error in row {index} of {this}", e);
            return;
        }
        if (row.Object.Parent != Content.Object)
            Content.Object.AddChild(row.Object);
        var length = _starts[index + 1] - _starts[index] - _spacing;
        if (Horizontal)
        {
            row.Anchor = Anchor.LeftEdge;
            row.Width = length;
            row.Margins = new(_starts[index], _padding.Top, 0, _padding.Bottom);
        }
        else
        {
            row.Anchor = Anchor.TopEdge;
            row.Height = length;
            row.Margins = new(_padding.Left, _starts[index], _padding.Right, 0);
        }
        row.Active = true;
        _rows.Add((index, row));
    }

    private void Release(Widget row)
    {
        // Destroyed widgets are dropped here instead of being kept for reuse.
        if (!row.Exists())
            return;
        row.Active = false;
        _spare.Add(row);
    }
}
