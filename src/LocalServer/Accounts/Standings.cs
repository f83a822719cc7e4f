namespace Duskroll.LocalServer.Accounts;

/// A player's place is where he stands in the list.
public readonly record struct Standing(UniqueId PublicId, long Score);

/// The players by what they have scored, the best first. What is asked is read from the accounts' file.
public sealed class Standings(AccountFile file)
{
    private const string All = "SELECT public_id, document ->> '$.User.totalScore' AS score FROM accounts";

    /// A league's week stands in an account until the end of the next one.
    private const string Leagues = """
        SELECT public_id, CAST(score AS INTEGER) AS score FROM (
            SELECT public_id, document ->> '$.User.subLeague' AS league, document ->> '$.User.leagueScore' AS score FROM accounts
            UNION ALL
            SELECT public_id, document ->> '$.FormerSubLeague', document ->> '$.FormerLeagueScore' FROM accounts)
        """;

    public List<Standing> OfAllTime() => file.Rank(All, "");

    /// Of those who fight for one league's places in one week.
    public List<Standing> OfGroup(string subLeague) => file.Rank($"{Leagues} WHERE league = $key", subLeague);

    public List<Standing> OfWeek(int week) => file.Rank($"{Leagues} WHERE league LIKE '%:' || $key", week);
}
