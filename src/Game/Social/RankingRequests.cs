/*
 * Forwards leaderboard requests from App to the metagame client, without caching or changing the
 * answers. Some return a section of a ranking between start and end, others the entry of a single
 * player or clan. Results can be null, so callers have to check them.
 */
using Duskroll.Players.Records;
using Duskroll.Server;

namespace Duskroll.Social;

/// <summary>Requests to the account server for leaderboards.</summary>
public static class RankingRequests
{
    extension(App)
    {
        public static Task<Rankings?> GetBestPlayers(int start, int end) => Server.GetBestPlayers(start, end);

        public static Task<Rankings?> GetPlayerLeague(string leagueId, int start, int end) => Server.GetPlayerLeague(leagueId, start, end);

        public static Task<Rankings?> GetWeeklyTournament(int start, int end, int week) => Server.GetWeeklyTournament(start, end, week);

        // Takes no player id, unlike GetPlayersInfosRanking, which asks for the players it is
        // given.
        public static Task<Rankings.UserInRank?> GetPlayerInBestPlayers() => Server.GetPlayerInBestPlayers();

        public static Task<Rankings.UserInRank?> GetPlayerInLeague(string leagueId) => Server.GetPlayerInLeague(leagueId);

        public static Task<Rankings.UserInRank?> GetPlayerInWeeklyTournament(int week) => Server.GetPlayerInWeeklyTournament(week);

        public static Task<Rankings.PlayerInfosInRank?> GetPlayersInfosRanking(string[] userIds) => Server.GetPlayersInfosRanking(userIds);

        public static Task<Rankings.LegionInfos?> GetTopLegions(int numberOfClans) => Server.GetTopLegions(numberOfClans);

        // The clan comes from the argument; nothing here checks that the player belongs to it.
        public static Task<Rankings.LegionInfoInRank?> GetPlayerLegionInBestLegions(string clanId) =>
            Server.GetPlayerLegionInBestLegions(clanId);

        [Unused]
        public static Task<Rankings.LegionsExtraInfos?> GetLegionsInfosRanking(string[] clanIds) => Server.GetLegionsInfosRanking(clanIds);
    }

    /// <summary>
    /// Fetched from App for each request and not stored here.
    /// </summary>
    private static MetagameHandlerClient Server => App.GetMetagameHandlerClient();
}
