namespace Duskroll.Engine.Interface;

/// <summary>A list with one row widget for each item, vertical unless another layout is given. Reuses its rows.</summary>
public class RowList<T> : Widget, IRows where T : Widget
{
    private readonly Func<T> _make;
    private readonly List<T> _rows = [];
    private int _count;
    private bool _isFilled;

    public RowList(Func<T> make, LayoutGroup? layout = null)
    {
        _make = make;
        Layout = layout ?? new VerticalLayout { Spacing = 14 };
        Object.Add(Layout);
    }

    /// <summary>The layout group that arranges the rows.</summary>
    public LayoutGroup Layout { get; }

    /// <summary>The visible rows.</summary>
    public IEnumerable<T> Rows => _rows.Take(_count);

    Widget? IRows.First => _count > 0 ? _rows[0] : null;

    public int Count
    {
        get => _count;
        set
        {
            while (_rows.Count < value)
            {
                var row = _make();
                _rows.Add(row);
                Object.AddChild(row.Object);
            }
            _count = value;
            SwitchRows();
        }
    }

    public T this[int index] => index < _count ? _rows[index] : throw new ArgumentOutOfRangeException(nameof(index));

    /// <summary>Shows one row for each item and fills it.</summary>
    public void Show<TItem>(IReadOnlyCollection<TItem> items, Action<T, TItem> fill)
    {
        Count = items.Count;
        var index = 0;
        foreach (var item in items)
            fill(_rows[index++], item);
    }

    /// <summary>Adds a row at the end. After <see cref="Clear"/> it returns the former rows in order, so that their animations go
    /// on.</summary>
    public T Add()
    {
        if (_count == _rows.Count)
        {
            Count++;
            return _rows[^1];
        }
        _rows[_count].Active = true;
        return _rows[_count++];
    }

    /// <summary>Removes all rows. They are hidden at the end of the frame, unless they are added again.</summary>
    public void Clear()
    {
        _count = 0;
        if (ActiveInScene)
            _isFilled = true;
        else
            SwitchRows();
    }

    protected override void OnAfterFrame()
    {
        if (_isFilled)
            SwitchRows();
    }

    private void SwitchRows()
    {
        _isFilled = false;
        for (var i = 0; i < _rows.Count; i++)
            _rows[i].Active = i < _count;
    }
}
