using Duskroll.Battle.Net.Messages;
using Duskroll.Data;

namespace Duskroll.Battle.Net;

// The end of a match on the run that decided it: the accounts hear of it first, then the players.
public sealed partial class TankNetworkManager
{
    private void FinishAsAuthority(int teamA, int teamB, NetworkMessageList<PlayerScore> scores)
    {
        if (_isMatchOver)
            return;
        _isMatchOver = true;
        ServerLogger.Log("Match timeout");
        var report = DescribeMatch(teamA, teamB, scores);
        ServerLogger.Log("Result list ok");
        if (MatchHost is { } host)
            host.Report(report, () => SendResults(report, scores));
        else
            SendResults(report, scores);
    }

    private MatchReport DescribeMatch(int teamA, int teamB, NetworkMessageList<PlayerScore> scores)
    {
        var isTeams = GameRules is { IsTeams: true };
        var victoryTeam = teamB < teamA ? GameTeam.A : teamA < teamB ? GameTeam.B : GameTeam.None;
        var places = scores.Select(score => score.PlayerId).ToList();
        var winnerId = places.Count > 0 ? places[0] : (short)-1;
        var chests = isTeams ? [] : places.Take(PlacesWithChest).ToList();
        var players = Participants.Concat(ValidBots).Select(client =>
        {
            // Who gave up, or was hardly there, has won nothing. He is behind everybody, or where he fell.
            var hasGivenUp = client.IsPlayer && !client.Stay.IsEarned(Clock.Time);
            var place = places.IndexOf(client.PlayerId) is >= 0 and var index ? index + 1 : places.Count + 1;
            var info = hasGivenUp
                ? GenerateUserInfo(client, place, GameTeam.None, -1, null)
                : GenerateUserInfo(client, place, victoryTeam, winnerId, chests);
            // The players themselves aren't told of bots who they are.
            info.UserPublicId = client.UserPublicId;
            return new MatchReport.Entry(
                info, client.UserProfile.Stats, hasGivenUp, client.GoldSpent, client.Connection is not { IsReady: true },
                client.UserProfile.EquippedTank?.UniqueId, place <= places.Count);
        });
        return new MatchReport(MatchInfo!.BattleId, MatchInfo.PlayDataId, teamA, teamB, [.. players]);
    }

    private void SendResults(MatchReport report, NetworkMessageList<PlayerScore> scores)
    {
        if (Server is not { } server)
            return;
        foreach (var connection in server.Connections)
        {
            var client = GetClient(connection);
            // A game that still loads the battle can't show how it ended. One that only watches it can.
            if (client is not (null or { IsValid: false, Stay.HasWatched: true }) && report.Players.Any(
                player => player is { HasGivenUp: true } or { HasLeft: true } && player.Info.UserId == client.UserId))
            {
                TellOver(connection);
                continue;
            }
            var stats = client?.UserProfile.Stats ?? new BattleStats();
            connection.Send(
                BattleMessages.BattleFinished, new MatchResult(report.TeamA, report.TeamB, stats, scores), BattleMessages.EventChannel);
        }
        ServerLogger.Log("Result sent, invoking session reset");
        StartRoutine(EnsureSessionReset());
    }
}
