using System.Buffers.Binary;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Threading;
using Duskroll.Engine.Storage;
using Microsoft.Data.Sqlite;

namespace Duskroll.LocalServer.Storage;

/// <summary>A database that survives damage. Documents have checksums; those that are damaged when the file is opened come from the last
/// good backup, and all others stay as they are. Only one server at a time can open it.</summary>
public sealed partial class DocumentFile : IDisposable
{
    private const string Seal = "seal";

    /// <summary>Column with the time of the backup that a document was restored from; null for all others.</summary>
    private const string Age = "restored_from";

    private static readonly TimeSpan _backupInterval = TimeSpan.FromMinutes(5);

    private readonly string _path;
    private readonly string _tables;
    private readonly DocumentTable[] _documentTables;
    private readonly ITimer? _backups;

    /// <summary><paramref name="tables"/> creates the tables of a new file, and <paramref name="prepare"/> adds to them. Makes regular
    /// backups when <paramref name="time"/> is given.</summary>
    public DocumentFile(string path, TimeProvider? time, string tables, Action<DocumentFile> prepare, params DocumentTable[] documentTables)
    {
        (_path, _tables, _documentTables) = (path, tables, documentTables);
        // A file with a backup is ours, however damaged.
        if (!File.Exists(CopyPath) && IsForeign(path))
            throw new IOException(
                $"{Path.GetFullPath(path)} belongs to another program. Move it away, or keep everything in another folder");
        CheckRestored();
        FinishRestoring();
        // Accounts are private: only their owner may read the file, and those that the database keeps beside it.
        foreach (var file in (string[])[path, .. Directory.GetFiles(
            Path.GetDirectoryName(Path.GetFullPath(path))!, Path.GetFileName(path) + "-*")])
            SafeFile.RestrictToOwner(file);
        Connection = OpenWhole(path) ?? Restore();
        try
        {
            Run("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL");
            Connection.CreateFunction("seal_of", SealOf, isDeterministic: true);
            Run(tables);
            Array.ForEach(documentTables, Prepare);
            prepare(this);
            // From now on damage to the schema is noticed, too.
            if (SealOfSchema(Connection) is var seal && seal != (long)Ask(SchemaSeal)!)
                Run(string.Create(CultureInfo.InvariantCulture, $"{SchemaSeal} = {seal}"));
        }
        catch
        {
            Connection.Dispose();
            throw;
        }
        _backups = time?.CreateTimer(_ => Backup(), null, TimeSpan.Zero, _backupInterval);
    }

    public SqliteConnection Connection { get; }

    /// <summary>Held during every use of <see cref="Connection"/>.</summary>
    public Lock Lock { get; } = new();

    public void Dispose()
    {
        _backups?.Dispose();
        Backup();
        lock (Lock)
        {
            _isOver = true;
            Connection.Dispose();
        }
    }

    public SqliteCommand Command(string text, params string[] parameters)
    {
        var command = Connection.CreateCommand();
        command.CommandText = text;
        foreach (var name in parameters)
            command.Parameters.Add(new SqliteParameter { ParameterName = name });
        return command;
    }

    public void Run(string text) => Ask(Connection, text);

    public object? Ask(string question) => Ask(Connection, question);

    public void AddColumn(string table, string column, string type) => AddColumn(Connection, table, column, type);

    /// <summary>Locks the file exclusively. Servers cache its content, so a second one would undo the first one's changes.</summary>
    private static SqliteConnection Connect(string path)
    {
        var connection = new SqliteConnection(
            new SqliteConnectionStringBuilder { DataSource = path, Pooling = false, DefaultTimeout = LockTimeout }.ToString());
        connection.Open();
        Ask(connection, "PRAGMA locking_mode = EXCLUSIVE");
        return connection;
    }

    /// <summary>True for an intact database without our tables, which belongs to another program. Doesn't change the file.</summary>
    private bool IsForeign(string path)
    {
        if (!File.Exists(path))
            return false;
        try
        {
            using var connection = new SqliteConnection(new SqliteConnectionStringBuilder
            {
                DataSource = $"{new Uri(Path.GetFullPath(path)).AbsoluteUri}?immutable=1", Mode = SqliteOpenMode.ReadOnly, Pooling = false,
            }.ToString());
            connection.Open();
            return Ask(connection, "SELECT 1 FROM sqlite_master") != null && Ask(connection, "PRAGMA quick_check") is "ok"
                && !Array.Exists(_documentTables, documents =>
                    Array.TrueForAll(documents.Columns, column => HasColumn(connection, documents.Table, column)));
        }
        catch (SqliteException)
        {
            // Damaged or unreadable, which is found out when it is opened.
            return false;
        }
    }

    private static object? Ask(SqliteConnection connection, string question)
    {
        using var command = connection.CreateCommand();
        command.CommandText = question;
        return command.ExecuteScalar();
    }

    private static void AddColumn(SqliteConnection connection, string table, string column, string type)
    {
        if (!HasColumn(connection, table, column))
            Ask(connection, $"ALTER TABLE {table} ADD COLUMN {column} {type}");
    }

    private static bool HasColumn(SqliteConnection connection, string table, string column) =>
        Ask(connection, $"SELECT 1 FROM pragma_table_info('{table}') WHERE name = '{column}'") != null;

    /// <summary>Checksum of a document's columns.</summary>
    internal static long SealOf(object?[] values)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        foreach (var value in values)
        {
            hash.AppendData(value as byte[] ?? Encoding.UTF8.GetBytes(Convert.ToString(value, CultureInfo.InvariantCulture) ?? ""));
            hash.AppendData([0]);
        }
        return BinaryPrimitives.ReadInt64LittleEndian(hash.GetHashAndReset());
    }

    /// <summary>Checksum of the schema. Never 0, which stands for a file without one.</summary>
    private static long SealOfSchema(SqliteConnection connection) => 1 | (int)SealOf(
    [
        Ask(connection, "PRAGMA user_version"),
        Ask(connection, "SELECT group_concat(sql) FROM (SELECT sql FROM sqlite_master ORDER BY name)"),
    ]);

    private void Prepare(DocumentTable documents)
    {
        AddColumn(documents.Table, Seal, "INTEGER");
        AddColumn(documents.Table, Age, "INTEGER");
        var (table, key) = (documents.Table, documents.Columns[0]);
        Run($"""
            CREATE TRIGGER IF NOT EXISTS {table}_by_hand AFTER UPDATE OF {documents.ColumnList} ON {table}
            WHEN new.{Seal} IS old.{Seal} BEGIN
                UPDATE {table} SET {Seal} = NULL WHERE {key} = new.{key};
            END
            """);
        if (_hasUnsealed)
            Run($"UPDATE {table} SET {Seal} = seal_of({documents.ColumnList}) WHERE {Seal} IS NULL");
    }
}
