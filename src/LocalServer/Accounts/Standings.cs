using System.Globalization;
using Duskroll.Events;
using Duskroll.LocalServer.Accounts.People;

namespace Duskroll.LocalServer.Accounts;

/// A player's place is where he stands in the list.
public readonly record struct Standing(UniqueId PublicId, long Score);

/// The players by what they have scored, the best first. What is asked is read from the accounts' file; in a week's leagues
/// they fight against the people of this server as well.
public sealed class Standings(AccountFile file, Population people, TimeProvider time)
{
    private const string All = "SELECT public_id, document ->> '$.User.totalScore' AS score FROM accounts";

    /// A league's week stands in an account until the end of the next one.
    private const string Leagues = """
        SELECT public_id, CAST(score AS INTEGER) AS score FROM (
            SELECT public_id, document ->> '$.User.subLeague' AS league, document ->> '$.User.leagueScore' AS score FROM accounts
            UNION ALL
            SELECT public_id, document ->> '$.FormerSubLeague', document ->> '$.FormerLeagueScore' FROM accounts)
        """;

    private const string ClanWork = """
        SELECT public_id, week.value ->> 'Given' AS score FROM accounts, json_each(document, '$.ClanWeeks') AS week
        WHERE week.value ->> 'Week' = $key AND score > 0
        """;

    public List<Standing> OfAllTime() => [.. file.Rank(All, "").Concat(people.OfAllTime(time.GetUtcNow().UtcDateTime)).OrderByDescending(standing => standing.Score)];

    /// Of those who fight for one league's places in one week.
    public List<Standing> OfGroup(string subLeague)
    {
        var players = file.Rank($"{Leagues} WHERE league = $key", subLeague);
        var league = players.Count == 0 ? null : people.FindLeague(subLeague.Split(':')[0]);
        return league == null ? players : Join(players, league, int.Parse(subLeague.Split(':')[^1], CultureInfo.InvariantCulture));
    }

    /// Of all who play here, and of the others in one of the leagues.
    public List<Standing> OfWeek(int week, LeagueData league) => Join(file.Rank($"{Leagues} WHERE league LIKE '%:' || $key", week), league, week);

    /// By what they did for their clan in a week.
    public List<Standing> OfClanWork(int week) => file.Rank(ClanWork, week);

    /// From 1; 0 for who isn't there.
    public int PlaceOf(UniqueId publicId, int week, LeagueData league) => OfWeek(week, league).FindIndex(standing => standing.PublicId == publicId) + 1;

    private List<Standing> Join(List<Standing> players, LeagueData league, int week) =>
        [.. players.Concat(people.In(league, week, time.GetUtcNow().UtcDateTime)).OrderByDescending(standing => standing.Score)];
}
