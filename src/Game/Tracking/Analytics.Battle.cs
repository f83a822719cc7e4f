/*
 * Reports what happens in a battle, from joining a room to the result. The methods hold no state
 * and check nothing; they pass their arguments to Report by position and without keys, nulls
 * included. Many take the event name from their own name with nameof, so renaming such a method
 * also renames its event. Errors and team results build the name from their arguments instead.
 */
using Duskroll.Battle.Entry;
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Crates;

namespace Duskroll.Tracking;

public static partial class Analytics
{
    /// <summary>
    /// Match, mode and tournament may be null and are passed on as they are.
    /// </summary>
    public static void MatchStart(
        int ping, MatchInfo? matchInfo, int playingPlayers, GameMode? mode, int partyMembers, TournamentData? tournament) =>
        Report(nameof(MatchStart), ping, matchInfo, playingPlayers, mode, partyMembers, tournament);

    /// A room server did not let the player in.
    public static void StartMatchError(int errorCode) => Report($"{nameof(StartMatchError)}_{errorCode}", errorCode);

    /// <summary>
    /// The code is part of the name as well as a value, so code 7 is reported as
    /// ReconnectionMatchError_7 and can be counted on its own.
    /// </summary>
    public static void ReconnectionMatchError(int errorCode) => Report($"{nameof(ReconnectionMatchError)}_{errorCode}", errorCode);

    public static void OnClientError(int errorCode) => Report($"{nameof(OnClientError)}_{errorCode}", errorCode);

    public static void OnClientDisconnect() => Report(nameof(OnClientDisconnect));

    public static void ConnectionTimeout() => Report(nameof(ConnectionTimeout));

    /// The local player destroyed a tank.
    public static void MatchKill(
        UniqueId opponentId, string ammoType, int opponentTankTier, int hitDistance, string hitType, int bots, MatchInfo? matchInfo) =>
        Report(nameof(MatchKill), opponentId, ammoType, opponentTankTier, hitDistance, hitType, bots, matchInfo);

    /// The local player's tank was destroyed.
    public static void MatchDeath(
        UniqueId opponentId, string ammoType, int opponentTankTier, int hitDistance, string hitType, int bots, int totalShots,
        MatchInfo? matchInfo) =>
        Report(nameof(MatchDeath), opponentId, ammoType, opponentTankTier, hitDistance, hitType, bots, totalShots, matchInfo);

    /// <summary>
    /// Has a single event for all outcomes, whereas MatchResultTeams puts mode and outcome into the
    /// name: "Teams" and "Victory" would give MatchResultTeamsVictory.
    /// </summary>
    public static void MatchResultFFA(
        int totalPlayers, TankController? tank, MatchInfo? matchInfo, int rewardSoft, ChestData? gainedChest, TournamentData? tournament) =>
        Report(nameof(MatchResultFFA), totalPlayers, tank, matchInfo, rewardSoft, gainedChest, tournament);

    /// A mode with teams has an event for each outcome: Victory, Draw and Lost.
    public static void MatchResultTeams(
        string mode, string outcome, int teamAScore, int teamBScore, int teamA, int teamB, TankController? tank, MatchInfo? matchInfo,
        int rewardSoft, ChestData? gainedChest) =>
        Report($"MatchResult{mode}{outcome}", teamAScore, teamBScore, teamA, teamB, tank, matchInfo, rewardSoft, gainedChest);

    /// <summary>
    /// Covers battles with and without teams; isTeams tells them apart.
    /// </summary>
    public static void MatchEnd(
        bool isTeams, int teamA, int teamB, MatchInfo? matchInfo, GameMode? mode, int partyMembers, int bots, TournamentData? tournament) =>
        Report(nameof(MatchEnd), isTeams, teamA, teamB, matchInfo, mode, partyMembers, bots, tournament);

    /// <summary>
    /// The name is a fixed text here, so renaming the method leaves the event unchanged.
    /// </summary>
    public static void SendMatchEndThinkingLogEvent(GameMode? mode, bool victory, PlayerScore? score, int playerRank) =>
        Report("battle_finish", mode, victory, score, playerRank);

    /// <summary>
    /// Nothing here checks that the battle was the first; the caller has to.
    /// </summary>
    public static void FinishFirstBattle() => Report(nameof(FinishFirstBattle));

    public static void BattlePackPointsReceived(int pointsOld, int pointsNew) =>
        Report(nameof(BattlePackPointsReceived), pointsOld, pointsNew);

    /// <summary>
    /// Counterpart of TutorialBattleExitScope; the two separate events mark when the player starts
    /// and stops aiming through the scope.
    /// </summary>
    public static void TutorialBattleEnterScope() => Report(nameof(TutorialBattleEnterScope));

    public static void TutorialBattleExitScope() => Report(nameof(TutorialBattleExitScope));

    public static void TrackLeftShotBtnClick() => Report(nameof(TrackLeftShotBtnClick));
}
