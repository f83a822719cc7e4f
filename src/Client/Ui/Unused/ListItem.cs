using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>Row of a <see cref="ListWindow{T, IT}"/>.</summary>
public abstract class ListItem<T> : Panel where T : class
{
    private T? _data;

    /// <summary>The pivot is the top edge, which lists scroll to.</summary>
    protected ListItem() : base(Look.Row) => Pivot = new(0.5f, 1);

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

    /// <summary>Fills the row.</summary>
    protected abstract void Configure(T data);
}
