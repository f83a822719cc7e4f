using System.Globalization;
using System.Text.Json;
using Duskroll.Career;
using Duskroll.Events;
using Duskroll.LocalServer.Accounts.Legions;
using Duskroll.LocalServer.Accounts.People;

namespace Duskroll.LocalServer.Accounts;

/// <summary>An entry in a leaderboard.</summary>
public readonly record struct Standing(UniqueId PublicId, long Score);

/// <summary>The leaderboards: accounts from the database, merged with the simulated players, whose scores can be computed for any
/// time.</summary>
public sealed class Standings(AccountFile file, Population people, TimeProvider time)
{
    private const string AllTime = "all";

    /// <summary>Entries of the all-time leaderboard; <paramref name="first"/> counts from 0.</summary>
    public List<Standing> OfAllTime(int first, int count) => Page(AllTime, OthersOfAllTime, first, count);

    /// <summary>Entries of one league's group in one week.</summary>
    public List<Standing> OfGroup(string subLeague, int first, int count) => Page(subLeague, OthersIn(subLeague), first, count);

    /// <summary>Entries of a week, of all leagues.</summary>
    public List<Standing> OfWeek(int week, int first, int count) => Page(ListOf(week), OthersIn(null, week), first, count);

    /// <summary>The player's place, from 1, and his score; null when he isn't listed.</summary>
    public (int Place, long Score)? FindOfAllTime(UniqueId publicId) => Find(AllTime, OthersOfAllTime, publicId);

    public (int Place, long Score)? FindInGroup(UniqueId publicId, string subLeague) => Find(subLeague, OthersIn(subLeague), publicId);

    public (int Place, long Score)? FindInWeek(UniqueId publicId, int week) => Find(ListOf(week), OthersIn(null, week), publicId);

    /// <summary>An account's score in each of its leaderboards, as JSON. A league's group is kept until the end of the next week; weeks
    /// only list players who fought.</summary>
    internal static string ScoresOf(Account account)
    {
        var scores = new Dictionary<string, long> { [AllTime] = account.User.totalScore };
        foreach (var (week, score) in account.PrizedWeeks)
            scores[ListOf(week)] = score;
        (string? Group, string? Score)[] weeks =
            [(account.FormerSubLeague, account.FormerLeagueScore), (account.User.subLeague, account.User.leagueScore)];
        foreach (var (group, text) in weeks)
        {
            if (group == null)
                continue;
            var score = scores[group] = int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : 0;
            if (score > 0 && WeekOf(group) is { } week)
                scores[ListOf(week)] = score;
        }
        foreach (var work in account.ClanWeeks)
        {
            if (work.Given > 0)
                scores[LegionBook.MissionListOf(work.Legion, work.Week)] = work.Given;
            if (work.Kills > 0)
                scores[LegionBook.WarListOf(work.Legion, work.Week)] = work.Kills;
        }
        return JsonSerializer.Serialize(scores);
    }

    private static string ListOf(int week) => string.Create(CultureInfo.InvariantCulture, $"week {week}");

    /// <summary>The week at the end of a group's name.</summary>
    private static int? WeekOf(string subLeague) =>
        int.TryParse(subLeague.AsSpan(subLeague.LastIndexOf(':') + 1), NumberStyles.Integer, CultureInfo.InvariantCulture, out var week)
            ? week
            : null;

    private List<Standing> OthersOfAllTime => [.. people.OfAllTime(time.GetUtcNow().UtcDateTime)];

    private List<Standing> OthersIn(string subLeague) =>
        WeekOf(subLeague) is { } week && people.FindLeague(subLeague.Split(':')[0]) is { } league ? OthersIn(league, week) : [];

    /// <summary>Simulated players of one league, or of all when it is null; none in a week that hasn't begun.</summary>
    private List<Standing> OthersIn(LeagueData? league, int week)
    {
        var now = time.GetUtcNow().UtcDateTime;
        return week < 0 || week > Player.LeagueWeekOf(now) ? [] : [.. people.In(league, week, now)];
    }

    /// <summary>Returns a page of a leaderboard. At equal scores accounts come before simulated players. Reads no more accounts than the
    /// page can contain.</summary>
    private List<Standing> Page(string list, List<Standing> others, int first, int count)
    {
        var skipped = Math.Max(0, first - others.Count);
        var accounts = file.Rank(list, skipped, first - skipped + count);
        return [.. accounts.Concat(others).OrderByDescending(static standing => standing.Score).Skip(first - skipped).Take(count)];
    }

    private (int Place, long Score)? Find(string list, List<Standing> others, UniqueId publicId) =>
        file.Find(list, publicId) is var (before, score) ? (before + others.Count(other => other.Score > score) + 1, score) : null;
}
