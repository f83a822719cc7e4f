using System.Text.Json.Nodes;
using Duskroll.Players.Records;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

/// <summary>Cups: runs of battles towards a medal.</summary>
public static class TournamentRoutes
{
    [Route(TournamentHandler.GetTournaments)]
    public static UserTournaments GetTournaments(Player player) => new() { tournaments = player.Account.Cups };

    [Route(TournamentHandler.EnterTournament)]
    public static UserTournament EnterTournament(Player player, UniqueId tournamentId) => player.Cups.Enter(tournamentId);

    /// <summary>It never refuses: that nothing was won stands in the answer.</summary>
    [Route(TournamentHandler.CollectTournamentReward)]
    public static JsonObject CollectTournamentReward(Player player, UniqueId tournamentId) =>
        new() { ["chestRewards"] = Json.Write(player.Cups.Collect(tournamentId)) };

    [Route(TournamentHandler.GetRoomServer)]
    public static JsonObject GetRoomServer(Player player, AccountServer server, UniqueId tournamentId, int expectedEnergy)
    {
        var cup = player.Cups.Require(tournamentId);
        var mode = player.Data.Modes.First(mode => mode.Tournament == cup);
        player.RequireBattle(mode, expectedEnergy);
        server.Matches.Seek(player, mode, player.RequirePlays(mode));
        return BattleRoutes.Seeking();
    }
}
