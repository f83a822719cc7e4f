/*
 * Fetches sections of the leaderboards and the player's own place in them. Sections go through
 * AskAbout, which sends no player id, while own places go through FindOwnPlace, which needs a
 * signed-in user. The requests don't wait for the profile's lock and don't change the profile; a
 * refusal gives null.
 */
using Duskroll.Players.Records;
using Duskroll.Server.Routes;

namespace Duskroll.Server;

/// <summary>Leaderboards, and the player's position in them.</summary>
public sealed partial class MetagameHandlerClient
{
    public NetworkCoroutineTask<Rankings?> GetBestPlayers(int start, int end) =>
        AskAbout<Rankings>(MetagameHandler.GetUsersBetweenPositionsInGlobalRanking, ("from", start), ("to", end));

    /// <summary>
    /// The key is "league" here but "leagueId" in GetPlayerInLeague; the two routes are sent
    /// different names for the same value.
    /// </summary>
    public NetworkCoroutineTask<Rankings?> GetPlayerLeague(string leagueId, int start, int end) =>
        AskAbout<Rankings>(MetagameHandler.GetUsersBetweenPositionsInLeagueRanking, ("league", leagueId), ("from", start), ("to", end));

    public NetworkCoroutineTask<Rankings?> GetWeeklyTournament(int start, int end, int week) =>
        AskAbout<Rankings>(MetagameHandler.GetUsersBetweenPositionsInWeeklyRanking, ("from", start), ("to", end), ("week", week));

    /// <summary>
    /// Takes public ids, as FindOwnPlace does; private ids don't belong in this list.
    /// </summary>
    public NetworkCoroutineTask<Rankings.PlayerInfosInRank?> GetPlayersInfosRanking(IReadOnlyList<string> publicUsersIds) =>
        AskAbout<Rankings.PlayerInfosInRank>(MetagameHandler.GetUsersBasicInfoForRankings, ("users", publicUsersIds));

    /// <summary>
    /// The whole ranking needs no further key, so the message holds only the public id and the
    /// common members.
    /// </summary>
    public NetworkCoroutineTask<Rankings.UserInRank?> GetPlayerInBestPlayers() =>
        FindOwnPlace(UserHandler.GetUserPositionAndScoreInGlobalRanking);

    public NetworkCoroutineTask<Rankings.UserInRank?> GetPlayerInLeague(string leagueId) =>
        FindOwnPlace(UserHandler.GetUserPositionAndScoreInLeagueRanking, ("leagueId", leagueId));

    public NetworkCoroutineTask<Rankings.UserInRank?> GetPlayerInWeeklyTournament(int week) =>
        FindOwnPlace(UserHandler.GetUserPositionAndScoreInWeeklyRanking, ("week", week));

    /// <summary>Rankings expect the public id, although the key is "userId".</summary>
    private NetworkCoroutineTask<Rankings.UserInRank?> FindOwnPlace(string route, params (string Key, object? Value)[] body) =>
        Ask<Rankings.UserInRank>(route, Hold.Nothing, () => CreateMessage([("userId", SignedIn.PublicId), .. body]));
}
