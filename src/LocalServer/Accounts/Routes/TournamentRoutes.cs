/*
 * Lets a player list, enter and finish cups, and search for a battle in one. Progress is handled
 * by player.Cups; the search goes to the server's matches.
 */
using System.Text.Json.Nodes;
using Duskroll.Players.Records;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

/// <summary>Cups: series of battles for a medal.</summary>
public static class TournamentRoutes
{
    [Route(TournamentHandler.GetTournaments)]
    public static UserTournaments GetTournaments(Player player) => new() { tournaments = player.Account.Cups };

    [Route(TournamentHandler.EnterTournament)]
    public static UserTournament EnterTournament(Player player, UniqueId tournamentId) => player.Cups.Enter(tournamentId);

    /// <summary>Never refused: the response says when nothing was won.</summary>
    [Route(TournamentHandler.CollectTournamentReward)]
    public static JsonObject CollectTournamentReward(Player player, UniqueId tournamentId) =>
        new() { ["chestRewards"] = Json.Write(player.Cups.Collect(tournamentId)) };

    [Route(TournamentHandler.GetRoomServer)]
    public static JsonObject GetRoomServer(Player player, AccountServer server, UniqueId tournamentId, int expectedEnergy)
    {
        // The checks come before the search, so a request that fails one of them never starts a
        // search.
        var cup = player.Cups.Require(tournamentId);
        // Finds the battle mode that belongs to this cup. First throws if there is none.
        var mode = player.Data.Modes.First(mode => mode.Tournament == cup);
        player.RequireBattle(mode, expectedEnergy);
        server.Matches.Search(player, mode, player.RequirePlays(mode));
        return BattleRoutes.SearchStarted();
    }
}
