using Duskroll.Battle.Sim;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Engine.Storage;
using Duskroll.Shop;
using Duskroll.Tracking;

namespace Duskroll.Battle.Net;

/// What is reported of battles.
public static class BattleReports
{
    private const string MatchInterruptedKey = "MatchInterruptedEvent";

    extension(Analytics)
    {
        /// Somebody stood still in a battle and was warned, or taken out.
        public static void OnHookWarnAndExit(string matchType) => Analytics.Report($"OnHook_{matchType}");

        /// The player took, won back or captured a flag.
        public static void FlagEvent(string what, UniqueId playerId, GameTeam playerTeam) => Analytics.Report(what, playerId, playerTeam);

        public static void MatchGivenUp(string source, MatchContext match) => Analytics.Report(nameof(MatchGivenUp), source, match);

        public static void MatchReconnected(string source, MatchContext match) => Analytics.Report(nameof(MatchReconnected), source, match);

        public static void MatchDisconnected(ClientError error, string source, MatchContext match) => Analytics.Report(nameof(MatchDisconnected), error, source, match);

        /// Keeps what the next start reports if this run does not come back.
        public static void MatchInterrupted(string source, MatchContext match)
        {
            var preferences = Host.Current.Get<Preferences>();
            preferences.Set(MatchInterruptedKey, Json.Text(new System.Text.Json.Nodes.JsonObject
            {
                ["Source"] = source,
                ["BattleMode"] = match.Mode.ToString(),
                ["BattleId"] = match.Info?.BattleId.ToString(),
                ["Map"] = match.Info?.PlayDataId.ToString(),
                ["MatchTime"] = match.GameTime,
                ["PartyMembers"] = match.PartyMembers,
                ["Challenge"] = match.Tournament?.Name ?? "none",
                ["Playing"] = match.Playing,
            }));
            preferences.Save();
        }

        public static void ClearMatchInterrupted()
        {
            var preferences = Host.Current.Get<Preferences>();
            preferences.Delete(MatchInterruptedKey);
            preferences.Save();
        }

        /// Sent every half minute of a match.
        public static void MatchHistory(
            bool isTeams, int teamA, int teamB, TankController tank, MatchInfo? matchInfo, int timeStep, int partyMembers, int bots, TournamentData? tournament) =>
            Analytics.Report(nameof(MatchHistory), isTeams, teamA, teamB, tank, matchInfo, timeStep, partyMembers, bots, tournament);

        public static void InstantRespawn(int cost) => Analytics.Report(nameof(InstantRespawn), cost);

        public static void ItemPurchased(Store.IBuyable item, bool successful, string? failedReason) =>
            Analytics.Report(nameof(ItemPurchased), item, successful, failedReason);

        public static void TrackHideOrShowLeftShootButton(bool show) => Analytics.Report($"LeftButton_{(show ? "Show" : "Hide")}");

        public static void MatchStart(
            int ping, MatchInfo? matchInfo, int playingPlayers, GameMode? mode, int partyMembers, TournamentData? tournament) =>
            Analytics.Report(nameof(MatchStart), ping, matchInfo, playingPlayers, mode, partyMembers, tournament);

        /// A room server did not let the player in.
        public static void StartMatchError(int errorCode) => Analytics.Report($"{nameof(StartMatchError)}_{errorCode}", errorCode);

        public static void ReconnectionMatchError(int errorCode) => Analytics.Report($"{nameof(ReconnectionMatchError)}_{errorCode}", errorCode);

        public static void OnClientError(int errorCode) => Analytics.Report($"{nameof(OnClientError)}_{errorCode}", errorCode);

        public static void OnClientDisconnect() => Analytics.Report(nameof(OnClientDisconnect));

        public static void ConnectionTimeout() => Analytics.Report(nameof(ConnectionTimeout));

        /// The local player destroyed a tank.
        public static void MatchKill(
            UniqueId opponentId, string ammoType, int opponentTankTier, int hitDistance, string hitType, int bots, MatchInfo? matchInfo) =>
            Analytics.Report(nameof(MatchKill), opponentId, ammoType, opponentTankTier, hitDistance, hitType, bots, matchInfo);

        /// The local player's tank was destroyed.
        public static void MatchDeath(
            UniqueId opponentId, string ammoType, int opponentTankTier, int hitDistance, string hitType, int bots, int totalShots,
            MatchInfo? matchInfo) =>
            Analytics.Report(nameof(MatchDeath), opponentId, ammoType, opponentTankTier, hitDistance, hitType, bots, totalShots, matchInfo);

        public static void MatchResultFFA(
            int totalPlayers, TankController? tank, MatchInfo? matchInfo, int rewardSoft, ChestData? gainedChest, TournamentData? tournament) =>
            Analytics.Report(nameof(MatchResultFFA), totalPlayers, tank, matchInfo, rewardSoft, gainedChest, tournament);

        /// A mode with teams has an event for each outcome: Victory, Draw and Lost.
        public static void MatchResultTeams(
            string mode, string outcome, int teamAScore, int teamBScore, int teamA, int teamB, TankController? tank, MatchInfo? matchInfo,
            int rewardSoft, ChestData? gainedChest) =>
            Analytics.Report($"MatchResult{mode}{outcome}", teamAScore, teamBScore, teamA, teamB, tank, matchInfo, rewardSoft, gainedChest);

        public static void MatchEnd(
            bool isTeams, int teamA, int teamB, MatchInfo? matchInfo, GameMode? mode, int partyMembers, int bots, TournamentData? tournament) =>
            Analytics.Report(nameof(MatchEnd), isTeams, teamA, teamB, matchInfo, mode, partyMembers, bots, tournament);

        public static void SendMatchEndThinkingLogEvent(GameMode? mode, bool victory, PlayerScore? score, int playerRank) =>
            Analytics.Report("battle_finish", mode, victory, score, playerRank);

        public static void FinishFirstBattle() => Analytics.Report(nameof(FinishFirstBattle));

        public static void BattlePackPointsReceived(int pointsOld, int pointsNew) =>
            Analytics.Report(nameof(BattlePackPointsReceived), pointsOld, pointsNew);

        public static void TutorialBattleEnterScope() => Analytics.Report(nameof(TutorialBattleEnterScope));

        public static void TutorialBattleExitScope() => Analytics.Report(nameof(TutorialBattleExitScope));

        public static void TrackLeftShotBtnClick() => Analytics.Report(nameof(TrackLeftShotBtnClick));
    }
}
