using System.Globalization;
using System.Text.Json;
using Duskroll.Career;
using Duskroll.Events;
using Duskroll.LocalServer.Accounts.Legions;
using Duskroll.LocalServer.Accounts.People;

namespace Duskroll.LocalServer.Accounts;

/// <summary>A player's place is where he stands in the list.</summary>
public readonly record struct Standing(UniqueId PublicId, long Score);

/// <summary>The players by what they have scored, the best first. The accounts' file keeps its own in order; the people of this server
/// stand among them, whose scores are known at any time.</summary>
public sealed class Standings(AccountFile file, Population people, TimeProvider time)
{
    private const string AllTime = "all";

    /// <summary>Some places of the best of all time, from 0.</summary>
    public List<Standing> OfAllTime(int first, int count) => Page(AllTime, OthersOfAllTime, first, count);

    /// <summary>Of those who fight for one league's places in one week.</summary>
    public List<Standing> OfGroup(string subLeague, int first, int count) => Page(subLeague, OthersIn(subLeague), first, count);

    /// <summary>Of all who fought in a week, in whichever league.</summary>
    public List<Standing> OfWeek(int week, int first, int count) => Page(ListOf(week), OthersIn(null, week), first, count);

    /// <summary>From 1; none for who isn't there.</summary>
    public (int Place, long Score)? FindOfAllTime(UniqueId publicId) => Find(AllTime, OthersOfAllTime, publicId);

    public (int Place, long Score)? FindInGroup(UniqueId publicId, string subLeague) => Find(subLeague, OthersIn(subLeague), publicId);

    public (int Place, long Score)? FindInWeek(UniqueId publicId, int week) => Find(ListOf(week), OthersIn(null, week), publicId);

    /// <summary>In which lists an account stands, and with how much. A league's group stands in it until the end of the next week; only who
    /// fought has a place in a week.</summary>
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

    /// <summary>The last part of a group's name.</summary>
    private static int? WeekOf(string subLeague) =>
        int.TryParse(subLeague.AsSpan(subLeague.LastIndexOf(':') + 1), NumberStyles.Integer, CultureInfo.InvariantCulture, out var week)
            ? week
            : null;

    private List<Standing> OthersOfAllTime => [.. people.OfAllTime(time.GetUtcNow().UtcDateTime)];

    private List<Standing> OthersIn(string subLeague) =>
        WeekOf(subLeague) is { } week && people.FindLeague(subLeague.Split(':')[0]) is { } league ? OthersIn(league, week) : [];

    /// <summary>None in a week that hasn't begun; those of all leagues without one.</summary>
    private List<Standing> OthersIn(LeagueData? league, int week)
    {
        var now = time.GetUtcNow().UtcDateTime;
        return week < 0 || week > Player.LeagueWeekOf(now) ? [] : [.. people.In(league, week, now)];
    }

    /// <summary>At equal scores an account stands before who has none. No more are read than can stand in this part of the list.</summary>
    private List<Standing> Page(string list, List<Standing> others, int first, int count)
    {
        var skipped = Math.Max(0, first - others.Count);
        var accounts = file.Rank(list, skipped, first - skipped + count);
        return [.. accounts.Concat(others).OrderByDescending(static standing => standing.Score).Skip(first - skipped).Take(count)];
    }

    private (int Place, long Score)? Find(string list, List<Standing> others, UniqueId publicId) =>
        file.Find(list, publicId) is var (before, score) ? (before + others.Count(other => other.Score > score) + 1, score) : null;
}
