using Microsoft.Data.Sqlite;

namespace Duskroll.LocalServer.Storage;

/// <summary>A table of documents with checksums: its columns, the key first, and its order on disk. <c>CanRead</c> checks documents that
/// were edited by hand, and so have no checksum.</summary>
public sealed record DocumentTable(string Table, string[] Columns, string Order, Func<SqliteDataReader, bool> CanRead)
{
    public string ColumnList => string.Join(", ", Columns);
}
