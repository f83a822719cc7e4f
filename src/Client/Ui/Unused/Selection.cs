namespace Duskroll.Ui.Unused;

/// <summary>The one selection of a list. The window holds it and hands it to every item; an item that is tapped puts itself in.</summary>
public sealed class Selection<T> where T : class
{
    private T? _item;

    /// <summary>Raised on every write, also of the same item.</summary>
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
