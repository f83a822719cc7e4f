/*
 * Keeps recent chat messages of each room in an SQLite table. The constructor opens the database,
 * removes outdated rows and prepares two commands, which Add and Read reuse by setting new
 * parameter values. Both hold the file's lock meanwhile, since the commands are shared between
 * threads. Add also trims its room and, at most once a day, deletes silent rooms.
 */
using System.Globalization;
using Duskroll.LocalServer.Storage;
using Microsoft.Data.Sqlite;
using static Duskroll.Social.Chat.ChatController;

namespace Duskroll.LocalServer.Chat;

/// <summary>The last messages of each chat room. Kept when the server restarts. Thread-safe.</summary>
internal sealed class ChatHistory : IDisposable
{
    private const int MaxPerRoom = 100;
    private const string SentAt = "json_extract(payload, '$.timestamp')";

    /// <summary>Time after which a silent room is deleted: its war is over, or its legion no longer exists.</summary>
    private static readonly TimeSpan _roomLifetime = TimeSpan.FromDays(60);

    private static readonly TimeSpan _cleanupInterval = TimeSpan.FromDays(1);

    private readonly TimeProvider _time;
    private readonly DocumentFile _file;
    private readonly SqliteCommand _add;
    private readonly SqliteCommand _read;
    private long _cleanedUp;

    /// <summary>
    /// _time is set before the file is opened, because the callback reads it. The callback works on
    /// the file that it is given: _file stays unassigned until the constructor of DocumentFile
    /// returns.
    /// </summary>
    public ChatHistory(string path, TimeProvider time)
    {
        (_time, _cleanedUp) = (time, time.GetTimestamp());
        _file = new DocumentFile(path, time, """
            CREATE TABLE IF NOT EXISTS messages (number INTEGER PRIMARY KEY AUTOINCREMENT, room TEXT NOT NULL, payload TEXT NOT NULL);
            CREATE INDEX IF NOT EXISTS rooms ON messages (room, number);
            """, file =>
            {
                // Future messages go first: one of them would count as its room's latest message
                // and keep a silent room alive.
                ForgetFuture(file);
                ForgetSilentRooms(file);
            },
            new DocumentTable(
                "messages", ["number", "room", "payload"], "number", static row => ParseMessageJson(row.GetString(2)) != null));
        // The number is computed here because the seal covers it, so it must be known when the row
        // is inserted. The DELETE looks up the room's 101st newest number and removes that row and
        // older ones; with 100 messages or fewer the subquery is NULL and nothing is deleted.
        _add = _file.Command($"""
            INSERT INTO messages (number, room, payload, seal)
                SELECT number, $room, $payload, seal_of(number, $room, $payload)
                FROM (SELECT 1 + COALESCE(MAX(number), 0) AS number FROM messages);
            DELETE FROM messages
                WHERE room = $room
                    AND number <= (SELECT number FROM messages WHERE room = $room ORDER BY number DESC LIMIT 1 OFFSET {MaxPerRoom});
            """, "$room", "$payload");
        _read = _file.Command("SELECT payload FROM messages WHERE room = $room ORDER BY number DESC LIMIT $most", "$room", "$most");
    }

    /// <summary>When the disk is full, the chat goes on without a history.</summary>
    public void Add(string room, string payload)
    {
        lock (_file.Lock)
        {
            try
            {
                (_add.Parameters[0].Value, _add.Parameters[1].Value) = (room, payload);
                _add.ExecuteNonQuery();
                if (_time.GetElapsedTime(_cleanedUp) < _cleanupInterval)
                    return;
                // Set before the deletion, so that a failed one is tried again after a day, not
                // with the next message.
                _cleanedUp = _time.GetTimestamp();
                ForgetSilentRooms(_file);
            }
            catch (SqliteException e)
            {
                Log.Warning($"Saving a chat message failed: {e.Message}");
            }
        }
    }

    /// <summary>The newest messages of a room, in the order in which they were written.</summary>
    public List<string> Read(string room, int most)
    {
        // The limit is clamped because SQLite takes a negative LIMIT as no limit.
        lock (_file.Lock)
        {
            (_read.Parameters[0].Value, _read.Parameters[1].Value) = (room, Math.Clamp(most, 0, MaxPerRoom));
            using var reader = _read.ExecuteReader();
            var payloads = new List<string>();
            while (reader.Read())
                payloads.Add(reader.GetString(0));
            // The query sorts the newest first, so that LIMIT cuts off the old ones; this restores
            // the order of writing.
            payloads.Reverse();
            return payloads;
        }
    }

    public void Dispose() => _file.Dispose();

    /// <summary>Deletes messages from the future, which remain when the calendar is turned back.</summary>
    private void ForgetFuture(DocumentFile file) => Delete(file, $"{SentAt} > $time", _time.GetUtcNow());

    private void ForgetSilentRooms(DocumentFile file) => Delete(
        file, $"room IN (SELECT room FROM messages GROUP BY room HAVING MAX({SentAt}) < $time)", _time.GetUtcNow() - _roomLifetime);

    private static void Delete(DocumentFile file, string condition, DateTimeOffset time)
    {
        using var delete = file.Command($"DELETE FROM messages WHERE {condition}", "$time");
        // SQLite compares the timestamps as text. That equals their order in time as long as the
        // payloads use this form, too: yyyy-MM-ddTHH:mm:ssZ, in UTC.
        delete.Parameters[0].Value = time.UtcDateTime.ToString("s", CultureInfo.InvariantCulture) + "Z";
        delete.ExecuteNonQuery();
    }
}
