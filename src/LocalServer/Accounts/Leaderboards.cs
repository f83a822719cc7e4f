using Duskroll.LocalServer.Storage;
using Microsoft.Data.Sqlite;

namespace Duskroll.LocalServer.Accounts;

/// <summary>All leaderboards, in memory: read from the accounts' database once, then updated with every saved account. Callers hold the
/// database's lock.</summary>
internal sealed class Leaderboards
{
    /// <summary>Raise it when accounts appear in other leaderboards than before; all are rebuilt then.</summary>
    private const int Version = 2;

    private readonly SqliteCommand _scores;
    private readonly Dictionary<string, Leaderboard> _lists = [];

    public Leaderboards(DocumentFile file)
    {
        _scores = file.Command("SELECT list, score FROM standings WHERE public_id = $public", "$public");
        using var all = file.Command("SELECT list, public_id, score FROM standings ORDER BY list, score DESC, public_id");
        using var reader = all.ExecuteReader();
        while (reader.Read())
            Add(reader.GetString(0), new(new UniqueId(reader.GetString(1)), reader.GetInt64(2)));
    }

    /// <summary>Creates the table of scores, so that ranking never reads whole documents.</summary>
    public static void Prepare(DocumentFile file)
    {
        if (file.Ask("PRAGMA user_version") is (long)Version)
            return;
        file.Connection.CreateFunction("scores_of", static (byte[] document) => Standings.ScoresOf(AccountFile.Unpack(document)));
        file.Run("BEGIN");
        file.AddColumn("accounts", "scores", "TEXT");
        file.Run($"""
            CREATE TABLE IF NOT EXISTS standings (public_id TEXT, list TEXT, score INTEGER NOT NULL, PRIMARY KEY (public_id, list))
                WITHOUT ROWID;
            CREATE INDEX IF NOT EXISTS standings_by_score ON standings (list, score DESC, public_id);
            CREATE TRIGGER IF NOT EXISTS place_newcomer AFTER INSERT ON accounts BEGIN
                INSERT INTO standings SELECT new.public_id, key, value FROM json_each(new.scores);
            END;
            CREATE TRIGGER IF NOT EXISTS place_anew AFTER UPDATE OF scores ON accounts WHEN old.scores IS NOT new.scores BEGIN
                DELETE FROM standings WHERE public_id = new.public_id;
                INSERT INTO standings SELECT new.public_id, key, value FROM json_each(new.scores);
            END;
            UPDATE accounts SET scores = scores_of(document);
            PRAGMA user_version = {Version};
            COMMIT;
            """);
    }

    public List<Standing> Page(string list, int first, int count) => _lists.GetValueOrDefault(list)?.Page(first, count) ?? [];

    /// <summary>Number of accounts before a player in a leaderboard, and his score; null when he isn't in it.</summary>
    public (int Before, long Score)? Find(string list, UniqueId publicId) =>
        ScoresOf(publicId).TryGetValue(list, out var score) ? (_lists[list].CountBefore(new(publicId, score)), score) : null;

    /// <summary>An account's score in each of its leaderboards.</summary>
    public Dictionary<string, long> ScoresOf(UniqueId publicId)
    {
        _scores.Parameters[0].Value = publicId.ToString();
        using var reader = _scores.ExecuteReader();
        var scores = new Dictionary<string, long>();
        while (reader.Read())
            scores[reader.GetString(0)] = reader.GetInt64(1);
        return scores;
    }

    /// <summary>Updates the leaderboards after an account's scores have changed.</summary>
    public void Move(UniqueId publicId, Dictionary<string, long> former, Dictionary<string, long> reached)
    {
        foreach (var (list, score) in former.Except(reached))
        {
            _lists[list].Remove(new(publicId, score));
            if (_lists[list].IsEmpty)
                _lists.Remove(list);
        }
        foreach (var (list, score) in reached.Except(former))
            Add(list, new(publicId, score));
    }

    private void Add(string list, Standing standing)
    {
        if (!_lists.TryGetValue(list, out var ranking))
            _lists[list] = ranking = new();
        ranking.Add(standing);
    }
}
