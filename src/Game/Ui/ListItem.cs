/*
 * Keeps the data of one row: SetUp stores and draws it, Refresh draws it again, and before the
 * first SetUp Refresh does nothing.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Ui;

/// A row of a list window.
public abstract class ListItem<T> : Panel where T : class
{
    private T? _data;

    protected ListItem() : base(Look.Row)
    {
    }

    public bool Selected { get; protected set; }

    public virtual void SetUp(T data)
    {
        _data = data;
        Refresh();
    }

    public void Refresh()
    {
        if (_data != null)
            Configure(_data);
    }

    /// Draws the item.
    protected abstract void Configure(T data);
}
