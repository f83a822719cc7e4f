using Duskroll.Battle.Entry;
using Duskroll.Battle.Net;

namespace Duskroll.Tracking;

public static partial class Analytics
{
    public static void MatchStart(
        int ping, MatchInfo? matchInfo, int playingPlayers, GameMode? mode, int partyMembers, TournamentData? tournament) =>
        Report(nameof(MatchStart), ping, matchInfo, playingPlayers, mode, partyMembers, tournament);

    /// The local player destroyed a tank.
    public static void MatchKill(
        UniqueId opponentId, string ammoType, int opponentTankTier, int hitDistance, string hitType, int bots, MatchInfo? matchInfo) =>
        Report(nameof(MatchKill), opponentId, ammoType, opponentTankTier, hitDistance, hitType, bots, matchInfo);

    /// The local player's tank was destroyed.
    public static void MatchDeath(
        UniqueId opponentId, string ammoType, int opponentTankTier, int hitDistance, string hitType, int bots, int totalShots,
        MatchInfo? matchInfo) =>
        Report(nameof(MatchDeath), opponentId, ammoType, opponentTankTier, hitDistance, hitType, bots, totalShots, matchInfo);

    public static void TutorialBattleEnterScope() => Report(nameof(TutorialBattleEnterScope));

    public static void TutorialBattleExitScope() => Report(nameof(TutorialBattleExitScope));

    public static void TrackLeftShotBtnClick() => Report(nameof(TrackLeftShotBtnClick));
}
