using System.Text.Json;
using System.Text.Json.Serialization;
using Duskroll.LocalServer.Accounts.Legions;
using Duskroll.LocalServer.Storage;
using Microsoft.Data.Sqlite;

namespace Duskroll.LocalServer.Accounts;

/// <summary>The database of all accounts, in one file. Saved changes survive a killed process. Thread-safe.</summary>
public sealed class AccountFile : IDisposable
{
    /// <summary>Many times faster than the JSON mapping of the game's messages, with the same output.</summary>
    internal static readonly JsonSerializerOptions Form = new()
    {
        IncludeFields = true,
        IgnoreReadOnlyProperties = true,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
        Converters = { new UniqueIdConverter(), new JsonStringEnumConverter() },
    };

    private const string FirstDayKey = "first day";

    private readonly DocumentTable _accounts = new("accounts", ["id", "public_id", "document"], "rowid", IsAccount);
    private readonly DocumentFile _file;
    private readonly System.Threading.Lock _lock;
    private readonly SqliteCommand _read;
    private readonly SqliteCommand _find;
    private readonly SqliteCommand _id;
    private readonly SqliteCommand _write;
    private readonly Leaderboards _leaderboards;

    /// <summary>Makes regular backups when <paramref name="time"/> is given.</summary>
    public AccountFile(string path, TimeProvider? time = null)
    {
        _file = new DocumentFile(path, time, """
            CREATE TABLE IF NOT EXISTS kept (key TEXT PRIMARY KEY, document BLOB NOT NULL) WITHOUT ROWID;
            CREATE TABLE IF NOT EXISTS accounts (id TEXT PRIMARY KEY, public_id TEXT NOT NULL UNIQUE, document BLOB NOT NULL);
            """, Prepare, _accounts, new("kept", ["key", "document"], "key", IsKept));
        _lock = _file.Lock;
        _read = Command("SELECT document FROM accounts WHERE id = $id", "$id");
        _find = Command("SELECT document FROM accounts WHERE public_id = $public", "$public");
        _id = Command("SELECT id FROM accounts WHERE public_id = $public", "$public");
        _write = Command("""
            INSERT INTO accounts (id, public_id, document, scores, seal)
                VALUES ($id, $public, $document, $scores, $seal)
            ON CONFLICT (id) DO UPDATE SET document = excluded.document, scores = excluded.scores, seal = excluded.seal
            """, "$id", "$public", "$document", "$scores", "$seal");
        _leaderboards = new Leaderboards(_file);
        SignIns = new SignInLinks(this, _file);
    }

    internal SignInLinks SignIns { get; }

    /// <summary>When this file was first used; never later than <paramref name="now"/>, though the calendar may have been ahead on that
    /// day.</summary>
    public DateTime FirstDay(DateTime now)
    {
        var known = ReadShared(FirstDayKey).Select(static document => JsonSerializer.Deserialize<DateTime>(document)).FirstOrDefault(now);
        if (known < now)
            return known;
        SaveShared([(FirstDayKey, JsonSerializer.SerializeToUtf8Bytes(now))]);
        return now;
    }

    /// <summary>Accounts that were restored from a backup, with its time in ticks, until <see cref="ForgetRestored"/>.</summary>
    public List<(UniqueId Id, long Time)> FindRestored()
    {
        lock (_lock)
            return _file.FindRestored(_accounts).ConvertAll(static account => (new UniqueId(account.Key), account.Time));
    }

    public void ForgetRestored(UniqueId id)
    {
        lock (_lock)
            _file.ForgetRestored(_accounts, id.ToString());
    }

    /// <summary>Document of the account with this private id, or null.</summary>
    public byte[]? Read(UniqueId id) => Read(_read, id);

    /// <summary>Document of the account with this public id, or null.</summary>
    public byte[]? Find(UniqueId publicId) => Read(_find, publicId);

    /// <summary>Saves an account. <paramref name="scores"/> is JSON: its score in each leaderboard.</summary>
    public void Write(UniqueId id, UniqueId publicId, byte[] document, string scores)
    {
        var reached = JsonSerializer.Deserialize<Dictionary<string, long>>(scores)!;
        var (key, publicKey) = (id.ToString(), publicId.ToString());
        // Computed before the lock, for which all players wait.
        var seal = DocumentFile.SealOf([key, publicKey, document]);
        lock (_lock)
        {
            var former = _leaderboards.ScoresOf(publicId);
            _write.Parameters[0].Value = key;
            _write.Parameters[1].Value = publicKey;
            _write.Parameters[2].Value = document;
            _write.Parameters[3].Value = scores;
            _write.Parameters[4].Value = seal;
            _write.ExecuteNonQuery();
            _leaderboards.Move(publicId, former, reached);
        }
    }

    /// <summary>Private ids with this prefix.</summary>
    public List<UniqueId> FindIds(string beginning)
    {
        lock (_lock)
        {
            using var command = Command(
                "SELECT id FROM accounts WHERE substr(id, 1, length($beginning)) = lower($beginning)", "$beginning");
            command.Parameters[0].Value = beginning;
            using var reader = command.ExecuteReader();
            var ids = new List<UniqueId>();
            while (reader.Read())
                ids.Add(new UniqueId(reader.GetString(0)));
            return ids;
        }
    }

    /// <summary>Private id of a player, or null.</summary>
    public UniqueId? IdOf(UniqueId publicId)
    {
        lock (_lock)
        {
            _id.Parameters[0].Value = publicId.ToString();
            return _id.ExecuteScalar() is string id ? new UniqueId(id) : null;
        }
    }

    /// <summary>Public id of an account; null when there is none or the file can't be read.</summary>
    public UniqueId? PublicIdOf(UniqueId id)
    {
        try
        {
            lock (_lock)
            {
                using var command = Command("SELECT public_id FROM accounts WHERE id = $id", "$id");
                command.Parameters[0].Value = id.ToString();
                return command.ExecuteScalar() is string publicId ? new UniqueId(publicId) : null;
            }
        }
        catch (Exception e) when (e is SqliteException or InvalidOperationException)
        {
            return null;
        }
    }

    /// <summary>All shared documents (they belong to no single account) with this key prefix.</summary>
    public List<byte[]> ReadShared(string prefix)
    {
        lock (_lock)
        {
            using var command = Command("SELECT document FROM kept WHERE key GLOB $prefix || '*'", "$prefix");
            command.Parameters[0].Value = prefix;
            using var reader = command.ExecuteReader();
            var documents = new List<byte[]>();
            while (reader.Read())
                documents.Add((byte[])reader[0]);
            return documents;
        }
    }

    /// <summary>Saves shared documents in one transaction. A null document deletes its key.</summary>
    public void SaveShared(IReadOnlyList<(string Key, byte[]? Document)> documents)
    {
        lock (_lock)
        {
            using var transaction = _file.Connection.BeginTransaction();
            using var write = Command(
                "INSERT OR REPLACE INTO kept (key, document, seal) VALUES ($key, $document, seal_of($key, $document))",
                "$key", "$document");
            using var remove = Command("DELETE FROM kept WHERE key = $key", "$key");
            foreach (var (key, document) in documents)
            {
                var command = document == null ? remove : write;
                command.Transaction = transaction;
                command.Parameters[0].Value = key;
                if (document != null)
                    command.Parameters[1].Value = document;
                command.ExecuteNonQuery();
            }
            transaction.Commit();
        }
    }

    /// <summary>Entries of a leaderboard, the best first.</summary>
    public List<Standing> Rank(string list, int first = 0, int count = int.MaxValue)
    {
        lock (_lock)
            return _leaderboards.Page(list, first, count);
    }

    /// <summary>Number of accounts before a player in a leaderboard, and his score; null when he isn't in it.</summary>
    public (int Before, long Score)? Find(string list, UniqueId publicId)
    {
        lock (_lock)
            return _leaderboards.Find(list, publicId);
    }

    public void Dispose() => _file.Dispose();

    internal static byte[] Pack(Account account) => JsonSerializer.SerializeToUtf8Bytes(account, Form);

    internal static Account Unpack(byte[] document) => JsonSerializer.Deserialize<Account>(document, Form)!;

    /// <summary>Packed parts are only read when a request needs them, so they are checked here.</summary>
    private static bool IsAccount(SqliteDataReader row) =>
        Unpack(row.GetFieldValue<byte[]>(2)) is { User: var user, Letters.Value: not null, Battles.Value: not null }
        && user.id == new UniqueId(row.GetString(0)) && user.publicId == new UniqueId(row.GetString(1));

    private static bool IsKept(SqliteDataReader row) => LegionBook.IsWhole(row.GetString(0), row.GetFieldValue<byte[]>(1));

    private static void Prepare(DocumentFile file)
    {
        MoveFirstDay(file);
        Leaderboards.Prepare(file);
        SignInLinks.Prepare(file);
    }

    /// <summary>Migrates the first day, which had a table of its own.</summary>
    private static void MoveFirstDay(DocumentFile file)
    {
        if (file.Ask("SELECT 1 FROM sqlite_master WHERE name = 'first_day'") == null)
            return;
        file.Run($"""
            BEGIN;
            INSERT OR IGNORE INTO kept (key, document) SELECT '{FirstDayKey}', CAST(json_quote(date) AS BLOB) FROM first_day;
            DROP TABLE first_day;
            COMMIT;
            """);
    }

    private byte[]? Read(SqliteCommand command, UniqueId id)
    {
        lock (_lock)
        {
            command.Parameters[0].Value = id.ToString();
            return (byte[]?)command.ExecuteScalar();
        }
    }

    private SqliteCommand Command(string text, params string[] parameters) => _file.Command(text, parameters);

    private sealed class UniqueIdConverter : JsonConverter<UniqueId>
    {
        public override UniqueId Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) =>
            UniqueId.TryParse(reader.GetString() ?? "", out var id) ? id : throw new JsonException("This is no id");

        public override void Write(Utf8JsonWriter writer, UniqueId value, JsonSerializerOptions options) =>
            writer.WriteStringValue(value.ToString());

        public override UniqueId ReadAsPropertyName(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) =>
            Read(ref reader, typeToConvert, options);

        public override void WriteAsPropertyName(Utf8JsonWriter writer, UniqueId value, JsonSerializerOptions options) =>
            writer.WritePropertyName(value.ToString());
    }
}
