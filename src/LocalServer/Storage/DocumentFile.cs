using System.Buffers.Binary;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Threading;
using Duskroll.Engine.Storage;
using Microsoft.Data.Sqlite;

namespace Duskroll.LocalServer.Storage;

/// <summary>A database that no damage takes away. Its documents are sealed when they are written. What isn't as it was written when the
/// file is opened comes from the last good copy, and all else is as new as it was. One server at a time has the file.</summary>
public sealed partial class DocumentFile : IDisposable
{
    private const string Seal = "seal";

    /// <summary>Of when the copy is from which a document was restored; nothing for all others.</summary>
    private const string Age = "restored_from";

    private static readonly TimeSpan _timeOfCopy = TimeSpan.FromMinutes(5);

    private readonly string _path;
    private readonly string _tables;
    private readonly Shelf[] _shelves;
    private readonly ITimer? _copying;

    /// <summary>The tables are those of a new file, to which its owner adds what else belongs to them. Where there is a time, it is copied
    /// now and then.</summary>
    public DocumentFile(string path, TimeProvider? time, string tables, Action<DocumentFile> prepare, params Shelf[] shelves)
    {
        (_path, _tables, _shelves) = (path, tables, shelves);
        if (IsForeign())
            throw new IOException($"{Path.GetFullPath(path)} belongs to another program. Move it away, or keep everything in another folder");
        EndRestoring();
        // Not all of it is meant for everybody. What the database keeps beside itself gets the same rights.
        foreach (var file in (string[])[path, .. Directory.GetFiles(
            Path.GetDirectoryName(Path.GetFullPath(path))!, Path.GetFileName(path) + "-*")])
            SafeFile.RestrictToOwner(file);
        Connection = OpenWhole(path) ?? Restore();
        try
        {
            Run("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL");
            Connection.CreateFunction("seal_of", SealOf, isDeterministic: true);
            Run(tables);
            Array.ForEach(shelves, Prepare);
            prepare(this);
            // From now on it is noticed when a letter is wrong in what tells how the tables are made.
            if (SealOfTables(Connection) is var seal && seal != (long)Ask(TablesSeal)!)
                Run($"{TablesSeal} = {seal}");
        }
        catch
        {
            Connection.Dispose();
            throw;
        }
        _copying = time?.CreateTimer(_ => KeepCopy(), null, TimeSpan.Zero, _timeOfCopy);
    }

    public SqliteConnection Connection { get; }

    /// <summary>Held by whoever works with the connection.</summary>
    public Lock Lock { get; } = new();

    public void Dispose()
    {
        _copying?.Dispose();
        KeepCopy();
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

    /// <summary>Nobody else has the file meanwhile. Its owner may keep in memory what stands there: a second server would undo what the
    /// first one writes.</summary>
    private static SqliteConnection Connect(string path)
    {
        var connection = new SqliteConnection(
            new SqliteConnectionStringBuilder { DataSource = path, Pooling = false, DefaultTimeout = Patience }.ToString());
        connection.Open();
        Ask(connection, "PRAGMA locking_mode = EXCLUSIVE");
        return connection;
    }

    /// <summary>True for a sound database that has none of the tables. Looking at it changes nothing.</summary>
    private bool IsForeign()
    {
        // What this one has copied is its own, however damaged.
        if (!File.Exists(_path) || File.Exists(CopyPath))
            return false;
        try
        {
            using var connection = new SqliteConnection(new SqliteConnectionStringBuilder
            {
                DataSource = $"{new Uri(Path.GetFullPath(_path)).AbsoluteUri}?immutable=1", Mode = SqliteOpenMode.ReadOnly, Pooling = false,
            }.ToString());
            connection.Open();
            return Ask(connection, "SELECT 1 FROM sqlite_master") != null && Ask(connection, "PRAGMA quick_check") is "ok"
                && !Array.Exists(_shelves, shelf => Array.TrueForAll(shelf.Columns, column => HasColumn(connection, shelf.Table, column)));
        }
        catch (SqliteException)
        {
            // It is damaged, or can't be read: whoever opens it finds out.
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

    /// <summary>The same for the same values. Who changes one of them changes it, too.</summary>
    private static long SealOf(object?[] values)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        foreach (var value in values)
        {
            hash.AppendData(value as byte[] ?? Encoding.UTF8.GetBytes(Convert.ToString(value, CultureInfo.InvariantCulture) ?? ""));
            hash.AppendData([0]);
        }
        return BinaryPrimitives.ReadInt64LittleEndian(hash.GetHashAndReset());
    }

    /// <summary>Never 0: that is what a file has whose tables nobody has sealed.</summary>
    private static long SealOfTables(SqliteConnection connection) => 1 | (int)SealOf(
    [
        Ask(connection, "PRAGMA user_version"),
        Ask(connection, "SELECT group_concat(sql) FROM (SELECT sql FROM sqlite_master ORDER BY name)"),
    ]);

    private void Prepare(Shelf shelf)
    {
        AddColumn(shelf.Table, Seal, "INTEGER");
        AddColumn(shelf.Table, Age, "INTEGER");
        var (table, key) = (shelf.Table, shelf.Columns[0]);
        Run($"""
            CREATE TRIGGER IF NOT EXISTS {table}_by_hand AFTER UPDATE OF {shelf.ColumnList} ON {table}
            WHEN new.{Seal} IS old.{Seal} BEGIN
                UPDATE {table} SET {Seal} = NULL WHERE {key} = new.{key};
            END
            """);
        if (_hasUnsealed)
            Run($"UPDATE {table} SET {Seal} = seal_of({shelf.ColumnList}) WHERE {Seal} IS NULL");
    }
}
