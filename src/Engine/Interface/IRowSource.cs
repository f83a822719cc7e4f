namespace Duskroll.Engine.Interface;

/// What a recycling list shows.
public interface IRowSource
{
    int RowCount { get; }

    /// The row's extent along the list.
    float GetRowHeight(int index);

    /// Fills a row for this place: one from <see cref="RecyclingList.Take{T}"/>, which may have shown another place before.
    Widget GetRow(RecyclingList list, int index);
}
