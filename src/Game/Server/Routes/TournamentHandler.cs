/*
 * Names the server routes for tournaments, each "metagame.tournamentHandler." plus the constant's
 * name with a small first letter. GetRoomServer differs from BattleHandler's route of that name.
 */
namespace Duskroll.Server.Routes;

/// <summary>Routes for tournaments.</summary>
public static class TournamentHandler
{
    public const string GetRoomServer = "metagame.tournamentHandler.getRoomServer";
    public const string GetTournaments = "metagame.tournamentHandler.getTournaments";
    public const string EnterTournament = "metagame.tournamentHandler.enterTournament";
    public const string CollectTournamentReward = "metagame.tournamentHandler.collectTournamentReward";
}
