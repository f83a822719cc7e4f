using Duskroll.Engine.Storage;
using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Duskroll.LocalServer.Storage;

// A damaged file is put aside. A new one is made of all that can still be read in it, and for the rest of the copy.
public sealed partial class DocumentFile
{
    /// <summary>In seconds: a server that was just stopped may still be writing its copy.</summary>
    private const int Patience = 2;

    private const string TablesSeal = "PRAGMA application_id";

    /// <summary>There is no way to the file, or no room for it: nothing is wrong in it.</summary>
    private static readonly int[] _otherFaults = [raw.SQLITE_PERM, raw.SQLITE_NOMEM, raw.SQLITE_FULL, raw.SQLITE_CANTOPEN, raw.SQLITE_AUTH];

    private static readonly int[] _cantBeRead = [raw.SQLITE_IOERR_READ, raw.SQLITE_IOERR_SHORT_READ];

    private static readonly string[] _parts = ["", "-wal", "-shm"];

    private bool _hasUnsealed;
    private bool _isOver;

    /// <summary>How many changes of this connection the copy has. What was there before is copied at the start: who knows how the last copy
    /// is.</summary>
    private long _copied = -1;

    private DateTime CopiedAt => File.GetLastWriteTimeUtc(CopyPath);

    private string Name => Path.GetFileName(_path);

    private string CopyPath => _path + ".last";

    private string DamagedPath => _path + ".damaged";

    /// <summary>Only has to take the file's place.</summary>
    private string RestoredPath => _path + ".restored";

    /// <summary>The keys of what is only as it was when a copy was made, with the ticks of that time. The file knows them until they are
    /// forgotten, whatever happens to this server.</summary>
    public List<(string Key, long Time)> FindRestored(Shelf shelf)
    {
        using var command = Command($"SELECT {shelf.Columns[0]}, CAST({Age} AS INTEGER) FROM {shelf.Table} WHERE {Age} IS NOT NULL");
        using var reader = command.ExecuteReader();
        var restored = new List<(string, long)>();
        while (reader.Read())
            restored.Add((reader.GetString(0), reader.GetInt64(1)));
        return restored;
    }

    public void ForgetRestored(Shelf shelf, string key)
    {
        using var command = Command($"UPDATE {shelf.Table} SET {Age} = NULL WHERE {shelf.Columns[0]} = $key", "$key");
        command.Parameters[0].Value = key;
        command.ExecuteNonQuery();
    }

    /// <summary>Copies the file, if something in it has changed. Only a good copy takes the place of the last one.</summary>
    public void KeepCopy()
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
            Log.Error($"{Name} can't be copied", e);
            // When the disk is full the file itself needs the room.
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
            // What stands in the copy needs the log no longer: whatever becomes of that, nothing is older than the copy.
            Run("PRAGMA wal_checkpoint(TRUNCATE)");
            File.Delete(fresh);
            SafeFile.RestrictToOwner(fresh);
            using var copy = Connect(fresh);
            Connection.BackupDatabase(copy);
            _copied = changes;
            return true;
        }
    }

    /// <summary>None when not everything in it is as it was written.</summary>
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
        // A new file is as empty as one that was lost.
        if (Ask(connection, "SELECT 1 FROM sqlite_master") == null)
            return !File.Exists(CopyPath);
        // Its rights were looked at before. If it can't be written all the same, its beginning is damaged.
        Ask(connection, "BEGIN IMMEDIATE; COMMIT");
        return Ask(connection, "PRAGMA integrity_check") is "ok"
            && (Ask(connection, TablesSeal) is not long seal || seal == 0 || seal == SealOfTables(connection))
            && _shelves.Where(shelf => HasColumn(connection, shelf.Table, shelf.Columns[0]))
                .All(shelf => Read(connection, shelf).All(row => IsWhole(shelf, row)));
    }

    private bool IsWhole(Shelf shelf, SqliteDataReader row)
    {
        try
        {
            if (row[Seal] is long seal)
                return seal == SealOf(ValuesOf(row));
            _hasUnsealed = true;
            return shelf.CanRead(row);
        }
        catch (Exception)
        {
            // There is nothing that damaged words can't make their reader say.
            return false;
        }
    }

    /// <summary>All but the seal, which is the last one.</summary>
    private static object[] ValuesOf(SqliteDataReader row) => [.. Enumerable.Range(0, row.FieldCount - 1).Select(row.GetValue)];

    private static IEnumerable<SqliteDataReader> Read(SqliteConnection connection, Shelf shelf, string order = "")
    {
        var seal = HasColumn(connection, shelf.Table, Seal) ? Seal : $"NULL AS {Seal}";
        using var command = connection.CreateCommand();
        command.CommandText = $"SELECT {shelf.ColumnList}, {seal} FROM {shelf.Table} NOT INDEXED {order}";
        using var reader = command.ExecuteReader();
        while (reader.Read())
            yield return reader;
    }

    private SqliteConnection Restore()
    {
        Log.Error($"{Name} is damaged, and kept as {Path.GetFileName(DamagedPath)}. "
            + (File.Exists(CopyPath) ? $"What can't be read there any more comes from the copy of {CopiedAt:u}" : "There is no copy"));
        var fresh = RestoredPath + ".new";
        File.Delete(fresh);
        SafeFile.RestrictToOwner(fresh);
        using (var restored = Connect(fresh))
        {
            Ask(restored, $"BEGIN; {_tables}");
            foreach (var shelf in _shelves)
            {
                AddColumn(restored, shelf.Table, Age, "INTEGER");
                Restore(shelf, restored);
            }
            Ask(restored, "COMMIT");
        }
        foreach (var part in _parts)
            File.Delete(DamagedPath + part);
        File.Move(fresh, RestoredPath, overwrite: true);
        EndRestoring();
        _hasUnsealed = true;
        return Connect(_path);
    }

    /// <summary>What is still whole in the damaged file is newer than the copy. Its rows are read from both ends, as far as that
    /// goes.</summary>
    private void Restore(Shelf shelf, SqliteConnection restored)
    {
        using var write = restored.CreateCommand();
        string[] columns = [.. shelf.Columns, Age];
        var values = string.Join(", ", columns.Select(static name => "$" + name));
        write.CommandText = $"INSERT OR IGNORE INTO {shelf.Table} ({string.Join(", ", columns)}) VALUES ({values})";
        foreach (var name in columns)
            write.Parameters.Add(new SqliteParameter { ParameterName = "$" + name, Value = DBNull.Value });
        var taken = new HashSet<string>();
        if (TakeWhole(_path, "") || TakeWhole(_path, $"ORDER BY {shelf.Order} DESC") || !File.Exists(CopyPath))
            return;
        write.Parameters[^1].Value = CopiedAt.Ticks;
        TakeWhole(CopyPath, "");

        // Whether these were all.
        bool TakeWhole(string path, string order)
        {
            try
            {
                var areAll = true;
                using var source = Connect(path);
                foreach (var row in Read(source, shelf, order))
                {
                    if (!IsWhole(shelf, row))
                        areAll = false;
                    else if (taken.Add(row.GetString(0)))
                        Take(row);
                }
                return areAll;
            }
            catch (SqliteException e) when (IsDamage(e))
            {
                return false;
            }
        }

        void Take(SqliteDataReader row)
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
                // All of it or nothing: the damaged file is still there.
                throw new IOException($"{Name} can't be restored now", e);
            }
        }
    }

    /// <summary>Also what a server didn't come to the end of that was killed.</summary>
    private void EndRestoring()
    {
        if (!File.Exists(RestoredPath))
            return;
        foreach (var part in _parts.Where(part => File.Exists(_path + part)))
            File.Move(_path + part, DamagedPath + part, overwrite: true);
        File.Move(RestoredPath, _path);
    }
}
