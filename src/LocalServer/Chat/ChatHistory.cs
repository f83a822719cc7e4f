using Duskroll.Engine.Storage;
using Microsoft.Data.Sqlite;

namespace Duskroll.LocalServer.Chat;

/// <summary>What was said lately, by room. It outlives the server. For any thread.</summary>
internal sealed class ChatHistory : IDisposable
{
    private const int MostOfRoom = 100;
    private const int MostOfAll = 50_000;

    private readonly System.Threading.Lock _lock = new();
    private readonly SqliteConnection _connection;
    private readonly SqliteCommand _add;
    private readonly SqliteCommand _read;

    public ChatHistory(string path)
    {
        // Not everything that is said is meant for all.
        SafeFile.CloseToOthers(path);
        _connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        _connection.Open();
        using var prepare = _connection.CreateCommand();
        prepare.CommandText = """
            PRAGMA locking_mode = EXCLUSIVE;
            PRAGMA journal_mode = WAL;
            PRAGMA synchronous = NORMAL;
            CREATE TABLE IF NOT EXISTS messages (number INTEGER PRIMARY KEY AUTOINCREMENT, room TEXT NOT NULL, payload TEXT NOT NULL);
            CREATE INDEX IF NOT EXISTS rooms ON messages (room, number);
            """;
        prepare.ExecuteNonQuery();
        _add = Command($"""
            INSERT INTO messages (room, payload) VALUES ($room, $payload);
            DELETE FROM messages WHERE room = $room AND number <= (SELECT number FROM messages WHERE room = $room ORDER BY number DESC LIMIT 1 OFFSET {MostOfRoom});
            DELETE FROM messages WHERE number <= (SELECT MAX(number) FROM messages) - {MostOfAll};
            """, "$room", "$payload");
        _read = Command("SELECT payload FROM messages WHERE room = $room ORDER BY number DESC LIMIT $most", "$room", "$most");
    }

    public void Add(string room, string payload)
    {
        lock (_lock)
        {
            (_add.Parameters[0].Value, _add.Parameters[1].Value) = (room, payload);
            _add.ExecuteNonQuery();
        }
    }

    /// <summary>The newest of a room, the oldest of them first.</summary>
    public List<string> Read(string room, int most)
    {
        lock (_lock)
        {
            (_read.Parameters[0].Value, _read.Parameters[1].Value) = (room, Math.Clamp(most, 0, MostOfRoom));
            using var reader = _read.ExecuteReader();
            var payloads = new List<string>();
            while (reader.Read())
                payloads.Add(reader.GetString(0));
            payloads.Reverse();
            return payloads;
        }
    }

    public void Dispose()
    {
        lock (_lock)
            _connection.Dispose();
    }

    private SqliteCommand Command(string text, params string[] parameters)
    {
        var command = _connection.CreateCommand();
        command.CommandText = text;
        foreach (var name in parameters)
            command.Parameters.Add(new SqliteParameter { ParameterName = name });
        return command;
    }
}
