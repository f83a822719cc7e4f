/*
 * Answers requests for pages of the leaderboards, for the player's own position in them, and for
 * basic data about listed users. The three page routes differ only in the reader of standings that
 * they hand to Page, which turns a range of positions into a start and a count. The three lookups
 * search by the player's own public id and let Show turn the result into text. Numbers leave here
 * as culture-independent strings.
 */
using System.Globalization;
using Duskroll.Players.Records;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

/// <summary>Leaderboards: of all time, of a week, and of its leagues.</summary>
public static class RankingRoutes
{
    /// <summary>
    /// Limits both the entries of a page and the users looked up in one request.
    /// </summary>
    private const int MaxAtOnce = 100;

    [Route(MetagameHandler.GetUsersBetweenPositionsInGlobalRanking)]
    public static Rankings GetGlobalRanking(Player player, AccountServer server, int from, int to) =>
        Page(server.Standings.OfAllTime, from, to);

    [Route(MetagameHandler.GetUsersBetweenPositionsInLeagueRanking)]
    public static Rankings GetLeagueRanking(Player player, AccountServer server, string league, int from, int to) =>
        Page((first, count) => server.Standings.OfGroup(league, first, count), from, to);

    [Route(MetagameHandler.GetUsersBetweenPositionsInWeeklyRanking)]
    public static Rankings GetWeeklyRanking(Player player, AccountServer server, int week, int from, int to) =>
        Page((first, count) => server.Standings.OfWeek(week, first, count), from, to);

    [Route(UserHandler.GetUserPositionAndScoreInGlobalRanking)]
    public static Rankings.UserInRank FindInGlobalRanking(Player player, AccountServer server) =>
        Show(server.Standings.FindOfAllTime(player.User.publicId));

    [Route(UserHandler.GetUserPositionAndScoreInLeagueRanking)]
    public static Rankings.UserInRank FindInLeagueRanking(Player player, AccountServer server, string leagueId) =>
        Show(server.Standings.FindInGroup(player.User.publicId, leagueId));

    [Route(UserHandler.GetUserPositionAndScoreInWeeklyRanking)]
    public static Rankings.UserInRank FindInWeeklyRanking(Player player, AccountServer server, int week) =>
        Show(server.Standings.FindInWeek(player.User.publicId, week));

    /// <summary>
    /// Duplicates are dropped before the limit, so repeated ids don't use up places. Ids without
    /// info are left out, so the answer can be shorter than the request.
    /// </summary>
    [Route(MetagameHandler.GetUsersBasicInfoForRankings)]
    public static Rankings.PlayerInfosInRank GetUsersBasicInfo(Player player, AccountServer server, List<UniqueId> users) => new()
    {
        users = [.. users.Distinct().Take(MaxAtOnce).Select(server.FindInfo).OfType<Rankings.PlayerInfoInRank>()],
    };

    /// <summary>Entries from 0, both ends inclusive. The client shows them in the order of the response.</summary>
    private static Rankings Page(Func<int, int, List<Standing>> read, int from, int to)
    {
        // A negative start is moved to 0 before counting: from -5 to 4 gives the 5 entries 0 to 4.
        var first = Math.Max(from, 0);
        // The sum is done in long because to = int.MaxValue with from = 0 would overflow an int.
        // From 20 to 29 gives 10, and from 20 to 10 gives -9, which becomes 0.
        var count = (int)Math.Clamp((long)to - first + 1, 0, MaxAtOnce);
        // Keys are places counted from 1: with first = 20, the first entry gets "21".
        return new()
        {
            ranking = read(first, count).Select((standing, i) => (Place: first + i + 1, standing))
                .ToDictionary(
                    entry => Text(entry.Place),
                    entry => new Rankings.PlayerStats { userId = entry.standing.PublicId, score = Text(entry.standing.Score) }),
        };
    }

    /// <summary>
    /// A player without a standing gets position "-1" and score "0" instead of null.
    /// </summary>
    private static Rankings.UserInRank Show((int Place, long Score)? own) =>
        own is var (place, score) ? new() { position = Text(place), score = Text(score) } : new() { position = "-1", score = "0" };

    private static string Text(long number) => number.ToString(CultureInfo.InvariantCulture);
}
