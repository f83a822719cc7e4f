using System.Globalization;
using System.Text.Json;
using Duskroll.Events;

namespace Duskroll.LocalServer.Accounts;

/// A player's place is where he stands in the list.
public readonly record struct Standing(UniqueId PublicId, long Score);

/// The players by what they have scored, the best first. The accounts' file keeps its own in order; made-up people stand among
/// them, whose scores are known at any time.
public sealed class Standings(AccountFile file, Rivals rivals, TimeProvider time)
{
    private const string AllTime = "all";

    public Rivals Rivals => rivals;

    /// Some places of the best of all time, from 0.
    public List<Standing> OfAllTime(int first, int count) => Page(AllTime, rivals.OfAllTime, first, count);

    /// Of those who fight for one league's places in one week.
    public List<Standing> OfGroup(string subLeague, int first, int count) => Page(subLeague, RivalsIn(subLeague), first, count);

    /// Of all who fought here in a week, and of the others in one of the leagues.
    public List<Standing> OfWeek(int week, LeagueData league, int first, int count) => Page(ListOf(week), RivalsIn(league, week), first, count);

    /// By what they did for their clan in a week.
    public List<Standing> OfClanWork(int week) => file.Rank(ClanListOf(week));

    /// From 1; none for who isn't there.
    public (int Place, long Score)? FindOfAllTime(UniqueId publicId) => Find(AllTime, rivals.OfAllTime, publicId);

    public (int Place, long Score)? FindInGroup(UniqueId publicId, string subLeague) => Find(subLeague, RivalsIn(subLeague), publicId);

    public (int Place, long Score)? FindInWeek(UniqueId publicId, int week, LeagueData league) => Find(ListOf(week), RivalsIn(league, week), publicId);

    /// In which lists an account stands, and with how much. A league's week stands in it until the end of the next one; only who
    /// fought has a place in the week.
    internal static string ScoresOf(Account account)
    {
        var scores = new Dictionary<string, long> { [AllTime] = account.User.totalScore };
        foreach (var (group, text) in ((string?, string?)[])[(account.FormerSubLeague, account.FormerLeagueScore), (account.User.subLeague, account.User.leagueScore)])
        {
            if (group == null)
                continue;
            var score = scores[group] = int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : 0;
            if (score > 0 && WeekOf(group) is { } week)
                scores[ListOf(week)] = score;
        }
        foreach (var work in account.ClanWeeks.Where(static work => work.Given > 0))
            scores[ClanListOf(work.Week)] = work.Given;
        return JsonSerializer.Serialize(scores);
    }

    private static string ListOf(int week) => string.Create(CultureInfo.InvariantCulture, $"week {week}");

    private static string ClanListOf(int week) => string.Create(CultureInfo.InvariantCulture, $"clan week {week}");

    /// The last part of a group's name.
    private static int? WeekOf(string subLeague) =>
        int.TryParse(subLeague.AsSpan(subLeague.LastIndexOf(':') + 1), NumberStyles.Integer, CultureInfo.InvariantCulture, out var week) ? week : null;

    private IReadOnlyList<Standing> RivalsIn(string subLeague) =>
        WeekOf(subLeague) is { } week && rivals.FindLeague(subLeague.Split(':')[0]) is { } league ? RivalsIn(league, week) : [];

    private IReadOnlyList<Standing> RivalsIn(LeagueData league, int week) =>
        [.. rivals.In(league, week, time.GetUtcNow().UtcDateTime).OrderByDescending(static standing => standing.Score)];

    /// At equal scores an account stands before who is made up. No more of them are read than can stand in this part of the list.
    private List<Standing> Page(string list, IReadOnlyList<Standing> others, int first, int count)
    {
        var skipped = Math.Max(0, first - others.Count);
        var accounts = file.Rank(list, skipped, first - skipped + count);
        return [.. accounts.Concat(others).OrderByDescending(static standing => standing.Score).Skip(first - skipped).Take(count)];
    }

    private (int Place, long Score)? Find(string list, IReadOnlyList<Standing> others, UniqueId publicId) =>
        file.Find(list, publicId) is var (before, score) ? (before + others.Count(other => other.Score > score) + 1, score) : null;
}
