using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;
using Duskroll.Engine.Storage;
using Microsoft.Data.Sqlite;

namespace Duskroll.LocalServer.Accounts;

/// <summary>The accounts on disk, in one file. What was written is there again after the process was killed. For any thread.</summary>
public sealed partial class AccountFile : IDisposable
{
    /// <summary>Many times as fast as the mapping that the game's messages use, and the documents look the same.</summary>
    internal static readonly JsonSerializerOptions Form = new()
    {
        IncludeFields = true,
        IgnoreReadOnlyProperties = true,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
        Converters = { new UniqueIdConverter(), new JsonStringEnumConverter() },
    };

    /// <summary>Another one when accounts stand in other lists than before: all are placed anew then.</summary>
    private const int PlacesVersion = 2;

    private readonly System.Threading.Lock _lock = new();
    private readonly SqliteConnection _connection;
    private readonly SqliteCommand _read;
    private readonly SqliteCommand _find;
    private readonly SqliteCommand _id;
    private readonly SqliteCommand _write;
    private readonly SqliteCommand _rank;
    private readonly SqliteCommand _place;

    public AccountFile(string path)
    {
        // Who knows a private id is that player. What the database keeps beside itself gets the same rights.
        foreach (var file in (string[])[path, .. Directory.GetFiles(
            Path.GetDirectoryName(Path.GetFullPath(path))!, Path.GetFileName(path) + "-*")])
            SafeFile.CloseToOthers(file);
        _path = path;
        var whole = OpenWhole(path);
        _connection = whole ?? Restore();
        // Accounts at work are kept in memory: a second server on the same file would undo what the first one writes.
        using var prepare = Command("""
            PRAGMA locking_mode = EXCLUSIVE;
            PRAGMA journal_mode = WAL;
            PRAGMA synchronous = NORMAL;
            CREATE TABLE IF NOT EXISTS first_day (date TEXT NOT NULL);
            CREATE TABLE IF NOT EXISTS kept (key TEXT PRIMARY KEY, document BLOB NOT NULL) WITHOUT ROWID;
            CREATE TABLE IF NOT EXISTS sign_ins (service TEXT, id TEXT, account TEXT NOT NULL, PRIMARY KEY (service, id)) WITHOUT ROWID;
            CREATE TABLE IF NOT EXISTS accounts (id TEXT PRIMARY KEY, public_id TEXT NOT NULL UNIQUE, document BLOB NOT NULL);
            """);
        prepare.ExecuteNonQuery();
        PrepareStandings();
        _read = Command("SELECT document FROM accounts WHERE id = $id", "$id");
        _find = Command("SELECT document FROM accounts WHERE public_id = $public", "$public");
        _id = Command("SELECT id FROM accounts WHERE public_id = $public", "$public");
        _write = Command(
            "INSERT INTO accounts VALUES ($id, $public, $document, $scores) ON CONFLICT (id) DO UPDATE SET document = excluded.document, scores = excluded.scores",
            "$id", "$public", "$document", "$scores");
        _rank = Command(
            "SELECT public_id, score FROM standings WHERE list = $list ORDER BY score DESC, public_id LIMIT $count OFFSET $first",
            "$list", "$first", "$count");
        _place = Command("""
            SELECT (SELECT COUNT(*) FROM standings WHERE list = own.list AND score > own.score)
                + (SELECT COUNT(*) FROM standings WHERE list = own.list AND score = own.score AND public_id < own.public_id), score
            FROM standings AS own WHERE public_id = $public AND list = $list
            """, "$list", "$public");
        if (whole == null)
            TakeOverReadable();
    }

    /// <summary>When this file was first used.</summary>
    public DateTime FirstDay(DateTime now)
    {
        lock (_lock)
        {
            using var command = Command(
                "INSERT INTO first_day SELECT $now WHERE NOT EXISTS (SELECT 1 FROM first_day); SELECT date FROM first_day", "$now");
            command.Parameters[0].Value = now.ToString("O", CultureInfo.InvariantCulture);
            return DateTime.Parse((string)command.ExecuteScalar()!, CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind);
        }
    }

    /// <summary>The document of the account with this private id, or none.</summary>
    public byte[]? Read(UniqueId id) => Read(_read, id);

    /// <summary>The document of the account with this public id, or none.</summary>
    public byte[]? Find(UniqueId publicId) => Read(_find, publicId);

    /// <summary>The scores are a JSON text: in which lists he stands, and with how much.</summary>
    public void Write(UniqueId id, UniqueId publicId, byte[] document, string scores)
    {
        lock (_lock)
        {
            _write.Parameters[0].Value = id.ToString();
            _write.Parameters[1].Value = publicId.ToString();
            _write.Parameters[2].Value = document;
            _write.Parameters[3].Value = scores;
            _write.ExecuteNonQuery();
            _isChanged = true;
        }
    }

    public int Count
    {
        get
        {
            lock (_lock)
            {
                using var count = Command("SELECT COUNT(*) FROM accounts");
                return Convert.ToInt32(count.ExecuteScalar(), CultureInfo.InvariantCulture);
            }
        }
    }

    /// <summary>The private ids that begin like this.</summary>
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

    /// <summary>The private id of a player.</summary>
    public UniqueId? IdOf(UniqueId publicId)
    {
        lock (_lock)
        {
            _id.Parameters[0].Value = publicId.ToString();
            return _id.ExecuteScalar() is string id ? new UniqueId(id) : null;
        }
    }

    /// <summary>What belongs to nobody alone: all documents whose keys begin so.</summary>
    public List<byte[]> ReadKept(string prefix)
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

    /// <summary>Keeps all of these, or none if that fails. Without a document a key goes.</summary>
    public void Keep(IReadOnlyList<(string Key, byte[]? Document)> documents)
    {
        lock (_lock)
        {
            using var transaction = _connection.BeginTransaction();
            using var write = Command("INSERT OR REPLACE INTO kept VALUES ($key, $document)", "$key", "$document");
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

    /// <summary>Those who stand in a list, the best first.</summary>
    public List<Standing> Rank(string list, int first = 0, int count = int.MaxValue)
    {
        lock (_lock)
        {
            _rank.Parameters[0].Value = list;
            _rank.Parameters[1].Value = first;
            _rank.Parameters[2].Value = count;
            using var reader = _rank.ExecuteReader();
            var standings = new List<Standing>();
            while (reader.Read())
                standings.Add(new(new UniqueId(reader.GetString(0)), reader.GetInt64(1)));
            return standings;
        }
    }

    /// <summary>How many accounts stand before somebody in a list, and with what he stands there; nothing when he doesn't.</summary>
    public (int Before, long Score)? Find(string list, UniqueId publicId)
    {
        lock (_lock)
        {
            _place.Parameters[0].Value = list;
            _place.Parameters[1].Value = publicId.ToString();
            using var reader = _place.ExecuteReader();
            return reader.Read() ? (reader.GetInt32(0), reader.GetInt64(1)) : null;
        }
    }

    public void Dispose()
    {
        lock (_lock)
        {
            _isOver = true;
            _connection.Dispose();
        }
    }

    internal static byte[] Pack(Account account) => JsonSerializer.SerializeToUtf8Bytes(account, Form);

    internal static Account Unpack(byte[] document) => JsonSerializer.Deserialize<Account>(document, Form)!;

    /// <summary>Each account's scores stand in a table by themselves, too, so that nobody has to read all documents to rank them.</summary>
    private void PrepareStandings()
    {
        using var version = Command("PRAGMA user_version");
        var known = Convert.ToInt32(version.ExecuteScalar(), System.Globalization.CultureInfo.InvariantCulture);
        if (known == PlacesVersion)
            return;
        _connection.CreateFunction("scores_of", static (byte[] document) => Standings.ScoresOf(Unpack(document)));
        using var prepare = Command($"""
            BEGIN;
            {(known > 0 ? "" : """
                ALTER TABLE accounts ADD COLUMN scores TEXT;
                CREATE TABLE standings (public_id TEXT, list TEXT, score INTEGER NOT NULL, PRIMARY KEY (public_id, list)) WITHOUT ROWID;
                CREATE INDEX standings_by_score ON standings (list, score DESC, public_id);
                CREATE TRIGGER place_newcomer AFTER INSERT ON accounts BEGIN
                    INSERT INTO standings SELECT new.public_id, key, value FROM json_each(new.scores);
                END;
                CREATE TRIGGER place_anew AFTER UPDATE OF scores ON accounts WHEN old.scores IS NOT new.scores BEGIN
                    DELETE FROM standings WHERE public_id = new.public_id;
                    INSERT INTO standings SELECT new.public_id, key, value FROM json_each(new.scores);
                END;
                """)}
            UPDATE accounts SET scores = scores_of(document);
            PRAGMA user_version = {PlacesVersion};
            COMMIT;
            """);
        prepare.ExecuteNonQuery();
    }

    private byte[]? Read(SqliteCommand command, UniqueId id)
    {
        lock (_lock)
        {
            command.Parameters[0].Value = id.ToString();
            return (byte[]?)command.ExecuteScalar();
        }
    }

    private SqliteCommand Command(string text, params string[] parameters)
    {
        var command = _connection.CreateCommand();
        command.CommandText = text;
        foreach (var name in parameters)
            command.Parameters.Add(new SqliteParameter { ParameterName = name });
        return command;
    }

    private sealed class UniqueIdConverter : JsonConverter<UniqueId>
    {
        public override UniqueId Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) =>
            new(reader.GetString()!);

        public override void Write(Utf8JsonWriter writer, UniqueId value, JsonSerializerOptions options) =>
            writer.WriteStringValue(value.ToString());

        public override UniqueId ReadAsPropertyName(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) =>
            new(reader.GetString()!);

        public override void WriteAsPropertyName(Utf8JsonWriter writer, UniqueId value, JsonSerializerOptions options) =>
            writer.WritePropertyName(value.ToString());
    }
}
