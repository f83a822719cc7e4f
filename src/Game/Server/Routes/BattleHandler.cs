/*
 * Names the server routes for parties, battles and room servers as compile-time constants, so that
 * callers share one spelling. Each value is the prefix "metagame.battleHandler." and the
 * constant's own name with a small first letter: CreateParty gives "createParty". Renaming a
 * constant leaves the request as it is, while changing its value asks for another route.
 */
namespace Duskroll.Server.Routes;

/// <summary>Routes for parties and scheduled battles.</summary>
public static class BattleHandler
{
    public const string UpdateEquippedPowerUps = "metagame.battleHandler.updateEquippedPowerUps";
    public const string IsFighting = "metagame.battleHandler.isFighting";
    /// <summary>
    /// TournamentHandler has a constant of the same name with a different route, so the class name
    /// decides which one is asked.
    /// </summary>
    public const string GetRoomServer = "metagame.battleHandler.getRoomServer";
    public const string CreateParty = "metagame.battleHandler.createParty";
    public const string JoinParty = "metagame.battleHandler.joinParty";
    public const string LeaveParty = "metagame.battleHandler.leaveParty";
    public const string ChangeStateOnParty = "metagame.battleHandler.changeStateOnParty";
    public const string GetPartiesForClan = "metagame.battleHandler.getPartiesForClan";
    public const string IsMateAway = "metagame.battleHandler.isMateAway";
    public const string UpdatePartyMap = "metagame.battleHandler.updatePartyMap";
    public const string SetSyncBattleParticipation = "metagame.battleHandler.setSyncBattleParticipation";
    public const string JoinSyncBattleLobby = "metagame.battleHandler.joinSyncBattleLobby";
    public const string LeaveSyncBattleLobby = "metagame.battleHandler.leaveSyncBattleLobby";
}
