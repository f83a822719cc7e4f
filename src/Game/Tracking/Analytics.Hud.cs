/*
 * Reports what happens around a running match: giving up, losing and regaining the connection,
 * regular snapshots, respawns and purchases. Most methods pass their arguments in order to Report
 * under their own name, so renaming one renames its event. MatchInterrupted differs in sending
 * nothing: it stores a record in Preferences, which ClearMatchInterrupted removes again.
 * MatchContext carries the state of the match to the methods that need it.
 */
using Duskroll.Battle.Entry;
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Engine.Storage;
using Duskroll.Shop;

namespace Duskroll.Tracking;

public static partial class Analytics
{
    /// <summary>
    /// Shared by the write and the delete; both must use the same key, or a cleared record would
    /// survive.
    /// </summary>
    private const string MatchInterruptedKey = "MatchInterruptedEvent";

    /// Somebody stood still in a battle and was warned, or taken out.
    public static void OnHookWarnAndExit(string matchType) => Report($"OnHook_{matchType}");

    public static void MatchGivenUp(string source, MatchContext match) => Report(nameof(MatchGivenUp), source, match);

    public static void MatchReconnected(string source, MatchContext match) => Report(nameof(MatchReconnected), source, match);

    public static void MatchDisconnected(ClientError error, string source, MatchContext match) => Report(nameof(MatchDisconnected), error, source, match);

    /// Keeps what the next start reports if this run does not come back.
    public static void MatchInterrupted(string source, MatchContext match)
    {
        var preferences = Host.Current.Get<Preferences>();
        // One key holds one record, so a later call replaces the earlier one. Without match info,
        // BattleId and Map become JSON null, while a missing tournament is written as "none".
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
        // Saved at once, since the record is meant for a run that may end abruptly.
        preferences.Save();
    }

    public static void ClearMatchInterrupted()
    {
        var preferences = Host.Current.Get<Preferences>();
        preferences.Delete(MatchInterruptedKey);
        // Saved at once too, so that the deleted record does not reappear at the next start.
        preferences.Save();
    }

    /// Sent every half minute of a match.
    public static void MatchHistory(
        bool isTeams, int teamA, int teamB, TankController tank, MatchInfo? matchInfo, int timeStep, int partyMembers, int bots, TournamentData? tournament) =>
        Report(nameof(MatchHistory), isTeams, teamA, teamB, tank, matchInfo, timeStep, partyMembers, bots, tournament);

    public static void InstantRespawn(int cost) => Report(nameof(InstantRespawn), cost);

    public static void ItemPurchased(Store.IBuyable item, bool successful, string? failedReason) =>
        Report(nameof(ItemPurchased), item, successful, failedReason);

    public static void TrackHideOrShowLeftShootButton(bool show) => Report($"LeftButton_{(show ? "Show" : "Hide")}");

    /// Where a player stands in a match.
    public sealed record MatchContext(
        bool Playing, TankController? Tank, MatchInfo? Info, GameMode Mode, int GameTime, int PartyMembers, TournamentData? Tournament);
}
