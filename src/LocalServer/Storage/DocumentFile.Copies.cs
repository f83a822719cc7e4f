using Duskroll.Engine.Storage;
using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Duskroll.LocalServer.Storage;

// Backups and recovery. A damaged file is put aside; a new one is made of the rows that can still be read in it, and of the backup for the
// rest.
public sealed partial class DocumentFile
{
    /// <summary>Lock timeout in seconds: a server that was just stopped may still be writing its backup.</summary>
    private const int LockTimeout = 2;

    private const string SchemaSeal = "PRAGMA application_id";

    /// <summary>Errors that don't mean damage: no access to the file, or no space for it.</summary>
    private static readonly int[] _otherFaults = [raw.SQLITE_PERM, raw.SQLITE_NOMEM, raw.SQLITE_FULL, raw.SQLITE_CANTOPEN, raw.SQLITE_AUTH];

    private static readonly int[] _cantBeRead = [raw.SQLITE_IOERR_READ, raw.SQLITE_IOERR_SHORT_READ];

    private static readonly string[] _parts = ["", "-wal", "-shm"];

    private bool _hasUnsealed;
    private bool _isOver;

    /// <summary>Number of this connection's changes that are in the backup; -1 at the start and after a failure, when the last backup may
    /// be out of date.</summary>
    private long _copied = -1;

    private DateTime CopiedAt => File.GetLastWriteTimeUtc(CopyPath);

    private string Name => Path.GetFileName(_path);

    private string CopyPath => _path + ".last";

    private string DamagedPath => _path + ".damaged";

    /// <summary>The complete new file, which only has to be moved into place.</summary>
    private string RestoredPath => _path + ".restored";

    /// <summary>Keys of the documents that were restored from a backup, with its time in ticks. They are kept in the file until
    /// <see cref="ForgetRestored"/>.</summary>
    public List<(string Key, long Time)> FindRestored(DocumentTable documents)
    {
        using var command = Command(
            $"SELECT {documents.Columns[0]}, CAST({Age} AS INTEGER) FROM {documents.Table} WHERE {Age} IS NOT NULL");
        using var reader = command.ExecuteReader();
        var restored = new List<(string, long)>();
        while (reader.Read())
            restored.Add((reader.GetString(0), reader.GetInt64(1)));
        return restored;
    }

    public void ForgetRestored(DocumentTable documents, string key)
    {
        using var command = Command($"UPDATE {documents.Table} SET {Age} = NULL WHERE {documents.Columns[0]} = $key", "$key");
        command.Parameters[0].Value = key;
        command.ExecuteNonQuery();
    }

    /// <summary>Makes a backup if something has changed. It replaces the last one only when it is intact.</summary>
    public void Backup()
    {
        var fresh = CopyPath + ".new";
        try
        {
            if (!TryCopy(fresh))
                return;
            using (var copy = OpenWhole(fresh))
            {
                if (copy == null)
                    throw new InvalidDataException($"It is damaged. The next start restores it, with the copy of {CopiedAt:u}");
            }
            File.Move(fresh, CopyPath, overwrite: true);
        }
        catch (Exception e)
        {
            RemoteFault.Write($"{Name} can't be copied", e);
            _copied = -1;
            // When the disk is full, the file itself needs the space.
            if (File.Exists(fresh))
                File.Delete(fresh);
        }
    }

    private bool TryCopy(string fresh)
    {
        lock (Lock)
        {
            if (_isOver || Ask("SELECT total_changes()") is not long changes || changes == _copied)
                return false;
            // Writes the log into the file first, so that nothing is older than the backup even if the log gets lost.
            Run("PRAGMA wal_checkpoint(TRUNCATE)");
            File.Delete(fresh);
            SafeFile.RestrictToOwner(fresh);
            using var copy = Connect(fresh);
            Connection.BackupDatabase(copy);
            _copied = changes;
            return true;
        }
    }

    /// <summary>Opens a database; returns null when anything in it is damaged.</summary>
    private SqliteConnection? OpenWhole(string path)
    {
        var connection = Connect(path);
        try
        {
            if (IsWhole(connection))
                return connection;
        }
        catch (SqliteException e) when (e.SqliteErrorCode is raw.SQLITE_BUSY or raw.SQLITE_LOCKED)
        {
            connection.Dispose();
            throw new FileInUseException(path, e);
        }
        catch (SqliteException e) when (IsDamage(e))
        {
            Log.Warning($"{Path.GetFileName(path)}: {e.Message}");
        }
        catch (Exception e)
        {
            connection.Dispose();
            throw new IOException($"{path} can't be opened: {e.Message}", e);
        }
        connection.Dispose();
        return null;
    }

    private static bool IsDamage(SqliteException e) => e.SqliteErrorCode == raw.SQLITE_IOERR
        ? _cantBeRead.Contains(e.SqliteExtendedErrorCode)
        : !_otherFaults.Contains(e.SqliteErrorCode);

    private bool IsWhole(SqliteConnection connection)
    {
        // An empty file is new, unless there is a backup: then its content was lost.
        if (Ask(connection, "SELECT 1 FROM sqlite_master") == null)
            return !File.Exists(CopyPath);
        // Access rights were checked before, so a file that can't be written has a damaged header.
        Ask(connection, "BEGIN IMMEDIATE; COMMIT");
        return Ask(connection, "PRAGMA integrity_check") is "ok"
            && (Ask(connection, SchemaSeal) is not long seal || seal == 0 || seal == SealOfSchema(connection))
            && _documentTables.Where(documents => HasColumn(connection, documents.Table, documents.Columns[0]))
                .All(documents => Read(connection, documents).All(row => IsWhole(documents, row)));
    }

    private bool IsWhole(DocumentTable documents, SqliteDataReader row)
    {
        try
        {
            if (row[Seal] is long seal)
                return seal == SealOf(ValuesOf(row));
            _hasUnsealed = true;
            return documents.CanRead(row);
        }
        catch (Exception)
        {
            // Damaged documents can cause any exception.
            return false;
        }
    }

    /// <summary>All columns but the last one, which is the checksum.</summary>
    private static object[] ValuesOf(SqliteDataReader row) => [.. Enumerable.Range(0, row.FieldCount - 1).Select(row.GetValue)];

    private static IEnumerable<SqliteDataReader> Read(SqliteConnection connection, DocumentTable documents, string order = "")
    {
        var seal = HasColumn(connection, documents.Table, Seal) ? Seal : $"NULL AS {Seal}";
        using var command = connection.CreateCommand();
        command.CommandText = $"SELECT {documents.ColumnList}, {seal} FROM {documents.Table} NOT INDEXED {order}";
        using var reader = command.ExecuteReader();
        while (reader.Read())
            yield return reader;
    }

    private SqliteConnection Restore()
    {
        var fresh = RestoredPath + ".new";
        File.Delete(fresh);
        // Fails in a folder that can't be written, which the database reports like damage.
        SafeFile.RestrictToOwner(fresh);
        Log.Error($"{Name} is damaged, and kept as {Path.GetFileName(DamagedPath)}. "
            + (File.Exists(CopyPath) ? $"What can't be read there any more comes from the copy of {CopiedAt:u}" : "There is no copy"));
        using (var restored = Connect(fresh))
        {
            Ask(restored, $"BEGIN; {_tables}");
            foreach (var documents in _documentTables)
            {
                AddColumn(restored, documents.Table, Age, "INTEGER");
                Restore(documents, restored);
            }
            Ask(restored, "COMMIT");
        }
        foreach (var part in _parts)
            File.Delete(DamagedPath + part);
        File.Move(fresh, RestoredPath, overwrite: true);
        FinishRestoring();
        _hasUnsealed = true;
        return Connect(_path);
    }

    /// <summary>Copies the intact rows of the damaged file, which are newer than the backup. They are read from both ends, as far as that
    /// is possible; the backup adds the rest.</summary>
    private void Restore(DocumentTable documents, SqliteConnection restored)
    {
        using var write = restored.CreateCommand();
        string[] columns = [.. documents.Columns, Age];
        var values = string.Join(", ", columns.Select(static name => "$" + name));
        write.CommandText = $"INSERT OR IGNORE INTO {documents.Table} ({string.Join(", ", columns)}) VALUES ({values})";
        foreach (var name in columns)
            write.Parameters.Add(new SqliteParameter { ParameterName = "$" + name, Value = DBNull.Value });
        var taken = new HashSet<string>();
        if (CopyIntact(_path, "") || CopyIntact(_path, $"ORDER BY {documents.Order} DESC") || !File.Exists(CopyPath))
            return;
        write.Parameters[^1].Value = CopiedAt.Ticks;
        CopyIntact(CopyPath, "");

        // Returns true when all rows were intact.
        bool CopyIntact(string path, string order)
        {
            try
            {
                var areAll = true;
                using var source = Connect(path);
                foreach (var row in Read(source, documents, order))
                {
                    if (!IsWhole(documents, row))
                        areAll = false;
                    else if (taken.Add(row.GetString(0)))
                        Insert(row);
                }
                return areAll;
            }
            catch (SqliteException e) when (IsDamage(e))
            {
                return false;
            }
        }

        void Insert(SqliteDataReader row)
        {
            var values = ValuesOf(row);
            for (var i = 0; i < values.Length; i++)
                write.Parameters[i].Value = values[i];
            try
            {
                write.ExecuteNonQuery();
            }
            catch (SqliteException e)
            {
                // All or nothing: the damaged file is still there for another attempt.
                throw new IOException($"{Name} can't be restored now", e);
            }
        }
    }

    /// <summary>Throws when the backup to restore is damaged or belongs to another file. Without it, all players could be
    /// newcomers.</summary>
    private void CheckRestored()
    {
        if (!File.Exists(RestoredPath))
            return;
        CheckIsFree();
        var isForeign = IsForeign(RestoredPath);
        SafeFile.RestrictToOwner(RestoredPath);
        using var restored = isForeign ? null : OpenWhole(RestoredPath);
        // A copy that broke off at once looks like an empty database.
        if (restored == null || Ask(restored, "SELECT 1 FROM sqlite_master") == null)
        {
            var fault = isForeign ? "no" : "a damaged";
            throw new IOException($"{RestoredPath} is {fault} backup of {Name}. Copy it again, or delete it to start without it");
        }
        Log.Info($"Restoring {Name} from {Path.GetFileName(RestoredPath)}."
            + (File.Exists(_path) ? $" The former one is kept as {Path.GetFileName(DamagedPath)}" : ""));
    }

    /// <summary>Throws when another server uses the current file: it would go on writing to what is put aside.</summary>
    private void CheckIsFree()
    {
        if (!File.Exists(_path))
            return;
        try
        {
            using var connection = Connect(_path);
            Ask(connection, "SELECT 1 FROM sqlite_master");
        }
        catch (SqliteException e) when (e.SqliteErrorCode is raw.SQLITE_BUSY or raw.SQLITE_LOCKED)
        {
            throw new FileInUseException(_path, e);
        }
        catch (SqliteException)
        {
            // Damaged or not accessible: that may be why it is replaced.
        }
    }

    /// <summary>Moves the restored file into place, also when a server was killed before it could.</summary>
    private void FinishRestoring()
    {
        if (!File.Exists(RestoredPath))
            return;
        // Parts of a file that was put aside earlier don't belong to the current one.
        if (File.Exists(_path))
            Array.ForEach(_parts, part => File.Delete(DamagedPath + part));
        foreach (var part in _parts.Where(part => File.Exists(_path + part)))
            File.Move(_path + part, DamagedPath + part, overwrite: true);
        File.Move(RestoredPath, _path);
    }
}
