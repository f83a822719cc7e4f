using Microsoft.Data.Sqlite;

namespace Duskroll.LocalServer.Storage;

/// <summary>A table of documents: the columns that can't be made anew from others, the key first, and how it is sorted on disk. What
/// somebody changed by hand has no seal, and so it has to be readable.</summary>
public sealed record Shelf(string Table, string[] Columns, string Order, Func<SqliteDataReader, bool> CanRead)
{
    /// <summary>The keys of what is only as it was when the last copy was made.</summary>
    public List<string> Restored { get; } = [];

    public string ColumnList => string.Join(", ", Columns);
}
