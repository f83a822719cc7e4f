using System.Globalization;
using Duskroll.Players.Records;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

/// Who leads: of all time by the score, and in each week's leagues.
public static class RankingRoutes
{
    private const int MostAtOnce = 100;

    [Route(MetagameHandler.GetUsersBetweenPositionsInGlobalRanking)]
    public static Rankings GetGlobalRanking(AccountServer server, int from, int to) => Page(server.Standings.OfAllTime(), from, to);

    [Route(MetagameHandler.GetUsersBetweenPositionsInLeagueRanking)]
    public static Rankings GetLeagueRanking(AccountServer server, string league, int from, int to) => Page(server.Standings.OfGroup(league), from, to);

    [Route(MetagameHandler.GetUsersBetweenPositionsInWeeklyRanking)]
    public static Rankings GetWeeklyRanking(Player player, AccountServer server, int week, int from, int to) => Page(server.Standings.OfWeek(week, player.LeagueIn(week)), from, to);

    [Route(UserHandler.GetUserPositionAndScoreInGlobalRanking)]
    public static Rankings.UserInRank FindInGlobalRanking(Player player, AccountServer server) => Find(server.Standings.OfAllTime(), player);

    [Route(UserHandler.GetUserPositionAndScoreInLeagueRanking)]
    public static Rankings.UserInRank FindInLeagueRanking(Player player, AccountServer server, string leagueId) =>
        Find(server.Standings.OfGroup(leagueId), player);

    [Route(UserHandler.GetUserPositionAndScoreInWeeklyRanking)]
    public static Rankings.UserInRank FindInWeeklyRanking(Player player, AccountServer server, int week) =>
        Find(server.Standings.OfWeek(week, player.LeagueIn(week)), player);

    [Route(MetagameHandler.GetUsersBasicInfoForRankings)]
    public static Rankings.PlayerInfosInRank GetUsersBasicInfo(AccountServer server, List<UniqueId> users) => new()
    {
        users = [.. users.Take(MostAtOnce).Select(server.FindUser).OfType<UserProfile>().Select(user => new Rankings.PlayerInfoInRank
        {
            publicId = user.publicId,
            name = user.name,
            countryFlagId = user.countryFlagId,
            rankId = user.rankId,
        })],
    };

    /// From 0, both ends included. The client shows them in the order in which they stand here.
    private static Rankings Page(List<Standing> all, int from, int to)
    {
        var first = Math.Max(from, 0);
        return new()
        {
            ranking = all.Skip(first).Take(Math.Clamp(to, first - 1, first + MostAtOnce - 1) - first + 1)
                .Select((standing, i) => (Place: first + i + 1, standing))
                .ToDictionary(entry => Text(entry.Place), entry => new Rankings.PlayerStats { userId = entry.standing.PublicId, score = Text(entry.standing.Score) }),
        };
    }

    private static Rankings.UserInRank Find(List<Standing> all, Player player)
    {
        var place = all.FindIndex(standing => standing.PublicId == player.User.publicId);
        return place < 0 ? new() { position = "-1", score = "0" } : new() { position = Text(place + 1), score = Text(all[place].Score) };
    }

    private static string Text(long number) => number.ToString(CultureInfo.InvariantCulture);
}
