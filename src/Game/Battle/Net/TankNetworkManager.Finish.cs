using Duskroll.Battle.Net.Messages;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net;

// The end of a match on its authority: the accounts are updated before the players get the result.
public sealed partial class TankNetworkManager
{
    /// <summary>The match's result from the moment when the players may get it; null before.</summary>
    private (MatchReport Report, NetworkMessageList<PlayerScore> Scores)? _finalResult;

    private void FinishAsAuthority(int teamA, int teamB, NetworkMessageList<PlayerScore> scores)
    {
        ServerLogger.Log("Match timeout");
        SpareTanks();
        var report = DescribeMatch(teamA, teamB, scores);
        ServerLogger.Log("Result list ok");
        if (MatchHost is { } host)
            host.ReportResult(report, () => SendResults(report, scores));
        else
            SendResults(report, scores);
    }

    /// <summary>Keeps all tanks alive until the players get the result, which no later kill would change.</summary>
    private void SpareTanks()
    {
        foreach (var client in SpawnedOnServer.Values)
        {
            if (client is { IsValid: true, TankController: { } tank })
                tank.EventPostHitInterceptor += hit => hit.Damage = Math.Min(hit.Damage, Math.Max(0, tank.Energy - 1));
        }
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
            // Players who gave up, or were away too long, lose; in modes with respawn they also get the last place.
            var hasGivenUp = client.IsPlayer && !client.Participation.IsEarned(Clock.Time);
            var place = places.IndexOf(client.PlayerId) is >= 0 and var index ? index + 1 : places.Count + 1;
            var info = hasGivenUp
                ? GenerateUserInfo(client, place, GameTeam.None, -1, null)
                : GenerateUserInfo(client, place, victoryTeam, winnerId, chests);
            // Players aren't told which account a bot impersonates; the account server is.
            info.UserPublicId = client.UserPublicId;
            return new MatchReport.Entry(
                info, client.UserProfile.Stats.Copy(), hasGivenUp, client.GoldSpent, client.Connection is not { IsReady: true },
                client.UserProfile.EquippedTank?.UniqueId, place <= places.Count);
        });
        return new MatchReport(MatchInfo!.BattleId, MatchInfo.PlayDataId, teamA, teamB, [.. players]);
    }

    private void SendResults(MatchReport report, NetworkMessageList<PlayerScore> scores)
    {
        if (Server is not { } server)
            return;
        _finalResult = (report, scores);
        foreach (var connection in server.Connections)
        {
            // Clients that are reconnecting have no tanks yet, and get the result after them.
            if (connection.Player != null || GetClient(connection) is { IsBack: false })
                SendResult(connection);
        }
        ServerLogger.Log("Result sent, invoking session reset");
        StartRoutine(EnsureSessionReset());
    }

    /// <summary>Sends the result, or only that the match is over. Does nothing before the match's end.</summary>
    private void SendResult(NetworkConnection connection)
    {
        if (_finalResult is not var (report, scores))
            return;
        var client = GetClient(connection);
        var entry = client == null ? null : report.Players.FirstOrDefault(player => player.Info.UserId == client.UserId);
        // Clients that still load the battle can't show a result. Spectators can.
        if ((entry is { HasGivenUp: true } || (entry is { HasLeft: true } && client is not { IsBack: true }))
            && client is not { IsValid: false, Participation.HasWatched: true })
        {
            SendMatchOver(connection);
            return;
        }
        connection.Send(
            BattleMessages.BattleFinished, new MatchResult(report.TeamA, report.TeamB, entry?.Stats ?? new BattleStats(), scores),
            BattleMessages.EventChannel);
    }
}
