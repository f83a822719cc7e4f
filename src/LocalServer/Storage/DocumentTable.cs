using Microsoft.Data.Sqlite;

namespace Duskroll.LocalServer.Storage;

/// <summary>A table of documents: the columns that can't be made anew from others, the key first, and how it is sorted on disk. What
/// somebody changed by hand has no seal, and so it has to be readable.</summary>
public sealed record Shelf(string Table, string[] Columns, string Order, Func<SqliteDataReader, bool> CanRead)
{
    public string ColumnList => string.Join(", ", Columns);
}
