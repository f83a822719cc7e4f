using System.Text.Json;
using System.Text.Json.Serialization;
using Duskroll.Engine.Storage;
using Microsoft.Data.Sqlite;

namespace Duskroll.LocalServer.Accounts;

/// The accounts on disk, in one file. What was written is there again after the process was killed. For any thread.
public sealed partial class AccountFile : IDisposable
{
    /// Many times as fast as the mapping that the game's messages use, and the documents look the same.
    internal static readonly JsonSerializerOptions Form = new()
    {
        IncludeFields = true,
        IgnoreReadOnlyProperties = true,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
        Converters = { new UniqueIdConverter(), new JsonStringEnumConverter() },
    };

    private readonly System.Threading.Lock _lock = new();
    private readonly SqliteConnection _connection;
    private readonly SqliteCommand _read;
    private readonly SqliteCommand _find;
    private readonly SqliteCommand _write;

    public AccountFile(string path)
    {
        // Who knows a private id is that player. What the database keeps beside itself gets the same rights.
        foreach (var file in (string[])[path, .. Directory.GetFiles(Path.GetDirectoryName(Path.GetFullPath(path))!, Path.GetFileName(path) + "-*")])
            SafeFile.CloseToOthers(file);
        _path = path;
        var whole = OpenWhole(path);
        _connection = whole ?? Restore();
        // Accounts at work are kept in memory: a second server on the same file would undo what the first one writes.
        using var prepare = Command("""
            PRAGMA locking_mode = EXCLUSIVE;
            PRAGMA journal_mode = WAL;
            PRAGMA synchronous = NORMAL;
            CREATE TABLE IF NOT EXISTS accounts (id TEXT PRIMARY KEY, public_id TEXT NOT NULL UNIQUE, document BLOB NOT NULL);
            """);
        prepare.ExecuteNonQuery();
        _read = Command("SELECT document FROM accounts WHERE id = $id", "$id");
        _find = Command("SELECT document FROM accounts WHERE public_id = $public", "$public");
        _write = Command(
            "INSERT INTO accounts VALUES ($id, $public, $document) ON CONFLICT (id) DO UPDATE SET document = excluded.document",
            "$id", "$public", "$document");
        if (whole == null)
            TakeOverReadable();
    }

    /// The document of the account with this private id, or none.
    public byte[]? Read(UniqueId id) => Read(_read, id);

    /// The document of the account with this public id, or none.
    public byte[]? Find(UniqueId publicId) => Read(_find, publicId);

    public void Write(UniqueId id, UniqueId publicId, byte[] document)
    {
        lock (_lock)
        {
            _write.Parameters[0].Value = id.ToString();
            _write.Parameters[1].Value = publicId.ToString();
            _write.Parameters[2].Value = document;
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
                return Convert.ToInt32(count.ExecuteScalar(), System.Globalization.CultureInfo.InvariantCulture);
            }
        }
    }

    /// Every account as it was last kept, in the order in which they came.
    public List<Account> ReadAll()
    {
        lock (_lock)
        {
            using var command = Command("SELECT document FROM accounts ORDER BY rowid");
            using var reader = command.ExecuteReader();
            var accounts = new List<Account>();
            while (reader.Read())
                accounts.Add(Unpack((byte[])reader[0]));
            return accounts;
        }
    }

    /// Players with their scores, the best first, by a query that may ask for a $key. The documents are JSON texts.
    public List<Standing> Rank(string query, object key)
    {
        lock (_lock)
        {
            using var command = Command($"WITH accounts AS (SELECT public_id, CAST(document AS TEXT) AS document FROM main.accounts) {query} ORDER BY score DESC, public_id", "$key");
            command.Parameters[0].Value = key;
            using var reader = command.ExecuteReader();
            var standings = new List<Standing>();
            while (reader.Read())
                standings.Add(new(new UniqueId(reader.GetString(0)), reader.GetInt64(1)));
            return standings;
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
        public override UniqueId Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) => new(reader.GetString()!);

        public override void Write(Utf8JsonWriter writer, UniqueId value, JsonSerializerOptions options) => writer.WriteStringValue(value.ToString());

        public override UniqueId ReadAsPropertyName(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) =>
            new(reader.GetString()!);

        public override void WriteAsPropertyName(Utf8JsonWriter writer, UniqueId value, JsonSerializerOptions options) =>
            writer.WritePropertyName(value.ToString());
    }
}
