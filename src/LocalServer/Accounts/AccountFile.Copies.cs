using System.Text.Json;
using Duskroll.Engine.Storage;
using Microsoft.Data.Sqlite;

namespace Duskroll.LocalServer.Accounts;

// A damaged file locks nobody out: it is put aside when the server starts, and what can't be read there any more is as it was
// in the last good copy.
public sealed partial class AccountFile
{
    private const int Corrupt = 11;
    private const int NoDatabase = 26;

    private static readonly string[] _parts = ["", "-wal", "-shm"];

    private readonly string _path;
    private bool _isChanged = true;
    private bool _isOver;

    /// <summary>The accounts that are only as they were when the copy was made.</summary>
    public IReadOnlyList<UniqueId> Restored { get; private set; } = [];

    /// <summary>When the last good copy was made.</summary>
    public DateTime CopiedAt => File.GetLastWriteTimeUtc(CopyPath);

    private string CopyPath => _path + ".last";

    private string DamagedPath => _path + ".damaged";

    /// <summary>Copies the file, if something in it has changed. Only a good copy takes the place of the last one.</summary>
    public void KeepCopy()
    {
        var fresh = CopyPath + ".new";
        lock (_lock)
        {
            if (!_isChanged || _isOver)
                return;
            File.Delete(fresh);
            SafeFile.CloseToOthers(fresh);
            using var copy = Connect(fresh);
            _connection.BackupDatabase(copy);
            _isChanged = false;
        }
        if (OpenWhole(fresh) is { } whole)
        {
            whole.Dispose();
            File.Move(fresh, CopyPath, overwrite: true);
        }
        else
        {
            Log.Error($"The accounts' file is damaged. The next start of this server restores it from the copy of {CopiedAt:u}");
        }
    }

    private static SqliteConnection Connect(string path)
    {
        var connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        connection.Open();
        return connection;
    }

    /// <summary>None when the file is damaged, be it in the middle of a document.</summary>
    private static SqliteConnection? OpenWhole(string path)
    {
        var connection = Connect(path);
        try
        {
            if (Ask("PRAGMA integrity_check") is "ok"
                && (Ask("SELECT name FROM sqlite_master WHERE name = 'accounts'") == null
                    || Ask("SELECT 1 FROM accounts WHERE NOT json_valid(CAST(document AS TEXT)) LIMIT 1") == null))
                return connection;
        }
        catch (SqliteException e) when (e.SqliteErrorCode is Corrupt or NoDatabase)
        {
            Log.Warning($"{Path.GetFileName(path)}: {e.Message}");
        }
        catch
        {
            connection.Dispose();
            throw;
        }
        connection.Dispose();
        return null;

        object? Ask(string question)
        {
            using var command = connection.CreateCommand();
            command.CommandText = question;
            return command.ExecuteScalar();
        }
    }

    private SqliteConnection Restore()
    {
        foreach (var part in _parts)
        {
            File.Delete(DamagedPath + part);
            if (File.Exists(_path + part))
                File.Move(_path + part, DamagedPath + part);
        }
        Log.Error(
            $"The accounts' file is damaged, and kept as {Path.GetFileName(DamagedPath)}; {(File.Exists(CopyPath) ? $"its copy of {CopiedAt:u} takes its place" : "there is no copy")}");
        if (File.Exists(CopyPath))
            File.Copy(CopyPath, _path);
        SafeFile.CloseToOthers(_path);
        if (OpenWhole(_path) is { } restored)
            return restored;
        File.Delete(_path);
        SafeFile.CloseToOthers(_path);
        return Connect(_path);
    }

    /// <summary>Whatever can still be read in the damaged file is newer than its copy.</summary>
    private void TakeOverReadable()
    {
        var copied = ReadIds(_connection);
        using var damaged = Connect(DamagedPath);
        using var read = damaged.CreateCommand();
        read.CommandText = "SELECT document FROM accounts WHERE id = $id";
        read.Parameters.Add(new SqliteParameter { ParameterName = "$id" });
        Restored = [.. ReadIds(damaged).Union(copied).Where(id => !TakeOver(id)).Intersect(copied)];
        Log.Warning($"{Restored.Count} of {Count} accounts are as they were when the copy was made");

        bool TakeOver(UniqueId id)
        {
            try
            {
                read.Parameters[0].Value = id.ToString();
                if (read.ExecuteScalar() is not byte[] document || Unpack(document) is not { } account || account.User.id != id)
                    return false;
                Write(id, account.User.publicId, document, Standings.ScoresOf(account));
                foreach (var (service, user) in account.SignIns)
                    WriteSignIn(service, user, id);
                return true;
            }
            catch (Exception e) when (e is SqliteException or JsonException)
            {
                return false;
            }
        }
    }

    private static HashSet<UniqueId> ReadIds(SqliteConnection connection)
    {
        var ids = new HashSet<UniqueId>();
        try
        {
            using var command = connection.CreateCommand();
            command.CommandText = "SELECT id FROM accounts";
            using var reader = command.ExecuteReader();
            while (reader.Read())
                ids.Add(new UniqueId(reader.GetString(0)));
        }
        catch (Exception e) when (e is SqliteException or FormatException or InvalidCastException)
        {
            // What was read so far is more than nothing.
        }
        return ids;
    }
}
