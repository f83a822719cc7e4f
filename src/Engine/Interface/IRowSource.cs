namespace Duskroll.Engine.Interface;

/// <summary>Data source of a <see cref="RecyclingList"/>.</summary>
public interface IRowSource
{
    int RowCount { get; }

    /// <summary>Height of a row, or its width in a horizontal list.</summary>
    float GetRowHeight(int index);

    /// <summary>Returns the row for an index: a widget from <see cref="RecyclingList.Take{T}"/>, filled anew, since it may have shown
    /// another row before.</summary>
    Widget GetRow(RecyclingList list, int index);
}
