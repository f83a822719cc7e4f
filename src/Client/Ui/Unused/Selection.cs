namespace Duskroll.Ui.Unused;

/// <summary>The selected item of a list, shared by the window and its rows.</summary>
public sealed class Selection<T> where T : class
{
    private T? _item;

    /// <summary>Raised on each assignment, even of the same item.</summary>
    public event SelectedHandler<T>? Selected;

    public T? Item
    {
        get => _item;
        set
        {
            var previous = _item;
            _item = value;
            Selected?.Invoke(this, previous, value);
        }
    }
}
