namespace Duskroll.Engine.Interface;

/// <summary>What a recycling list shows.</summary>
public interface IRowSource
{
    int RowCount { get; }

    /// <summary>The row's extent along the list.</summary>
    float GetRowHeight(int index);

    /// <summary>Fills a row for this place: one from <see cref="RecyclingList.Take{T}"/>, which may have shown another place
    /// before.</summary>
    Widget GetRow(RecyclingList list, int index);
}
