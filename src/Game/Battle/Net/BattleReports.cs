/*
 * Turns moments of a battle, from the search for a match to its result, into named events with key
 * and value pairs, and hands them to Analytics. The public methods are called as static members of
 * Analytics; each picks its fields, and the private helpers below build the groups that several
 * events share, so that keys and fallback values stay the same. Player data comes from
 * App.UserProfile and names from GameData.Current at the moment of the call, so an event describes
 * the state at that time. Some events go to Report, some to SendToServices or Track, and some to
 * more than one of them. The only thing remembered here between calls is a day, kept in
 * Preferences for the left shoot button.
 */
using System.Globalization;
using Duskroll.Battle.Sim;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Engine.Storage;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Tracking;

namespace Duskroll.Battle.Net;

/// <summary>Analytics events about battles.</summary>
public static class BattleReports
{
    /// <summary>
    /// Preferences key under which TrackHideOrShowLeftShootButton keeps the day of its last call.
    /// </summary>
    private const string LeftShotKey = "LeftShootButtonTrack";

    /// <summary>
    /// The block names a type without an instance, so its members are static and are called as
    /// Analytics.FindMatch and so on. Many events take their name from nameof, so renaming such a
    /// method also renames the event that is sent.
    /// </summary>
    extension(Analytics)
    {
        // Goes through ReportWithTutorialEvent, so a player with no battles yet also triggers the
        // one-time event TutorialFindMatch.
        public static void FindMatch(int partyMembers, TournamentData? tournament) =>
            ReportWithTutorialEvent(nameof(FindMatch), ("PartyMembers", partyMembers), Challenge(tournament));

        public static void MatchFound(UniqueId map, int partyMembers, TournamentData? tournament) =>
            ReportWithTutorialEvent(nameof(MatchFound), ("Map", map), ("PartyMembers", partyMembers), Challenge(tournament));

        public static void FindMatchError(int partyMembers, TournamentData? tournament)
        {
            // The party size is sent as text here, while FindMatch and MatchFound send it as a
            // number.
            ReportWithTutorialEvent(nameof(FindMatchError), ("PartyMembers", $"{partyMembers}"), Challenge(tournament));
            // The same failure also goes to the services, without a tutorial variant.
            Analytics.SendToServices(nameof(FindMatchError), ("PartyMembers", $"{partyMembers}"), Challenge(tournament));
        }

        public static void FindMatchRetry() => ReportWithTutorialEvent(nameof(FindMatchRetry));

        public static void MatchStart(
            int ping, MatchInfo? matchInfo, int playingPlayers, GameMode? mode, int partyMembers, TournamentData? tournament)
        {
            // Without a user profile or an equipped tank neither event below is sent. The pattern
            // also yields the non-null tank that DescribeEquipment needs.
            if (App.UserProfile is not { EquippedTank: { } tank } profile)
                return;
            // The player count includes the local player: 1 gives NewBattle true and NumTotal 0,
            // while 5 gives false and 4. A null or empty room region is sent as "default".
            Analytics.Report(nameof(MatchStart),
            [
                ("Ping", ping),
                ("UserId", profile.PublicId),
                .. DescribeEquipment(profile, tank),
                ("BattleMode", NameOf(mode)),
                ("RankingPoints", profile.Stats.Score),
                ("PlayerLevel", profile.PlayerLevel.Level),
                ("NewBattle", playingPlayers == 1),
                ("NumTotal", playingPlayers - 1),
                .. Describe(matchInfo),
                ("ServerRegion", App.GetMetagameHandlerClient().RoomRegion is { Length: > 0 } region ? region : "default"),
                ("PartyMembers", partyMembers),
                Challenge(tournament),
            ]);
            // A second event through Track, which carries only the mode, under the same key as
            // battle_finish.
            Analytics.Track("battle_start", ("battle_sub_mode", NameOf(mode)));
        }

        /// <summary>Sent every 30 seconds of a match.</summary>
        public static void MatchHistory(
            bool isTeams, int allies, int enemies, TankController tank, MatchInfo? matchInfo, int timeStep, int partyMembers,
            int bots, TournamentData? tournament) =>
            Analytics.Report(nameof(MatchHistory),
            [
                .. Describe(matchInfo),
                ("Wolfruns", bots),
                .. Analytics.PlayerProfileInfo(App.UserProfile),
                .. CountPlayers(isTeams, allies, enemies),
                ("StepTime", timeStep),
                ("PartyMembers", partyMembers),
                Challenge(tournament),
            ]);

        // Unlike MatchStart, this is sent even without a user profile; RankingPoints and
        // PlayerLevel are then null.
        public static void MatchEnd(
            bool isTeams, int allies, int enemies, MatchInfo? matchInfo, GameMode? mode, int partyMembers, int bots,
            TournamentData? tournament) =>
            Analytics.Report(nameof(MatchEnd),
            [
                ("BattleMode", NameOf(mode)),
                .. Describe(matchInfo),
                ("RankingPoints", App.UserProfile?.Stats.Score),
                ("PlayerLevel", App.UserProfile?.PlayerLevel.Level),
                ("Wolfruns", bots),
                .. CountPlayers(isTeams, allies, enemies),
                ("PartyMembers", partyMembers),
                Challenge(tournament),
            ]);

        // Counterpart of the battle_start event in MatchStart. The caller supplies victory and
        // rank; nothing is derived from the match here.
        public static void SendMatchEndThinkingLogEvent(GameMode? mode, bool victory, PlayerScore? score, int playerRank) =>
            Analytics.Track("battle_finish", ("battle_sub_mode", NameOf(mode)), ("battle_win", victory), ("battle_rank", playerRank));

        /// <summary>The local player destroyed a tank.</summary>
        public static void MatchKill(
            UniqueId opponentId, string ammoType, int opponentTankTier, int hitDistance, string hitType, int bots, MatchInfo? matchInfo) =>
            Analytics.Report(
                nameof(MatchKill),
                [.. DescribeShot(opponentId, ammoType, opponentTankTier, hitDistance, hitType, bots), .. Describe(matchInfo)]);

        /// <summary>The local player's tank was destroyed.</summary>
        public static void MatchDeath(
            UniqueId opponentId, string ammoType, int opponentTankTier, int hitDistance, string hitType, int bots,
            int totalShots, MatchInfo? matchInfo) =>
            Analytics.Report(
                nameof(MatchDeath),
                [
                    .. DescribeShot(opponentId, ammoType, opponentTankTier, hitDistance, hitType, bots),
                    ("TotalShots", totalShots), .. Describe(matchInfo),
                ]);

        // ChallengeBattleWin needs both a tournament and a gained chest: a chest outside a
        // tournament gives false, and so does a tournament battle without a chest. With a null
        // tank the event is still sent, but DescribeBattle then adds only the general player
        // fields.
        public static void MatchResultFFA(
            int totalPlayers, TankController? tank, MatchInfo? matchInfo, int rewardSoft, ChestData? gainedChest,
            TournamentData? tournament) =>
            Analytics.Report(nameof(MatchResultFFA),
            [
                .. Describe(matchInfo),
                .. DescribeBattle(tank?.UserProfile),
                ("NumTotal", totalPlayers),
                ("RewardSoft", rewardSoft),
                ("WinChest", gainedChest?.Name ?? "none"),
                Challenge(tournament),
                ("ChallengeBattleWin", tournament != null && gainedChest != null),
            ]);

        /// <summary>Each outcome has an event of its own: Victory, Draw or Lost.</summary>
        public static void MatchResultTeams(
            string mode, string outcome, int alliesScore, int enemiesScore, int allies, int enemies, TankController? tank,
            MatchInfo? matchInfo, int rewardSoft, ChestData? gainedChest) =>
            Analytics.Report($"MatchResult{mode}{outcome}",
            [
                ("AlliesScore", alliesScore),
                ("EnemiesScore", enemiesScore),
                ("Allies", allies),
                ("Enemies", enemies),
                .. Describe(matchInfo),
                .. DescribeBattle(tank?.UserProfile),
                .. CountPlayers(true, allies, enemies),
                ("RewardSoft", rewardSoft),
                ("WinChest", gainedChest?.Name ?? "none"),
            ]);

        [Unused]
        public static void LeaveGame(
            bool isTeams, int allies, int enemies, MatchInfo? matchInfo, GameMode mode, bool connected, int gameTime,
            int partyMembers, TournamentData? tournament) =>
            Analytics.Report(nameof(LeaveGame),
            [
                ("BattleMode", NameOf(mode)),
                .. Describe(matchInfo),
                .. Analytics.PlayerProfileInfo(App.UserProfile),
                .. CountPlayers(isTeams, allies, enemies),
                ("MatchTime", gameTime),
                ("Reason", connected ? "giveup" : "disconnect"),
                ("PartyMembers", partyMembers),
                Challenge(tournament),
            ]);

        // Shares its fields with MatchReconnected, MatchDisconnected and MatchInterrupted through
        // Describe, so a field added there appears in all four.
        public static void MatchGivenUp(string source, MatchContext match) =>
            Analytics.Report(nameof(MatchGivenUp), Describe(source, match));

        public static void MatchReconnected(string source, MatchContext match) =>
            Analytics.Report(nameof(MatchReconnected), Describe(source, match));

        // Appends the error to the shared fields, with its type as a name and its code unchanged.
        public static void MatchDisconnected(ClientError error, string source, MatchContext match) =>
            Analytics.Report(
                nameof(MatchDisconnected),
                [.. Describe(source, match), ("ClientError", error.Type.ToString()), ("ClientErrorCode", error.Code)]);

        /// <summary>Stores an event that the next start sends if this run crashes or is closed.</summary>
        public static void MatchInterrupted(string source, MatchContext match) => Analytics.StoreMatchInterrupted(Describe(source, match));

        /// <summary>The room server refused the player.</summary>
        public static void StartMatchError(int errorCode) => ReportError(nameof(StartMatchError), errorCode);

        // ReportError sends this twice, once with the code as a parameter and once with the code
        // in the event's name.
        public static void ReconnectionMatchError(int errorCode) => ReportError(nameof(ReconnectionMatchError), errorCode);

        public static void OnClientError(int errorCode) => ReportError(nameof(OnClientError), errorCode);

        public static void OnClientDisconnect() => Analytics.Report(nameof(OnClientDisconnect));

        public static void ConnectionTimeout() => Analytics.Report(nameof(ConnectionTimeout));

        /// <summary>A player took, recovered or captured a flag.</summary>
        public static void FlagEvent(string what, UniqueId playerId, GameTeam playerTeam) =>
            Analytics.Report(what, ("PlayerId", playerId.ToString()), ("PlayerTeam", playerTeam));

        /// <summary>A player was idle in a battle and was warned or removed.</summary>
        public static void OnHookWarnAndExit(string matchType) => Analytics.SendToServices($"OnHook_{matchType}");

        // The event name is a literal that differs from the method's name, so renaming the method
        // leaves the event unchanged.
        public static void TrackLeftShotBtnClick() => Analytics.SendToServices("LeftShotBtnClick");

        /// <summary>Sent at most once a day.</summary>
        public static void TrackHideOrShowLeftShootButton(bool show)
        {
            var preferences = Host.Current.Get<Preferences>();
            // The day follows the local clock, so a new one begins at local midnight. The
            // invariant culture keeps the text the same whatever the device's language, which the
            // comparison below relies on.
            var today = Host.Current.Clock.LocalNow.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);
            // The first call of a day decides what is sent: showing the button and hiding it an
            // hour later sends only LeftButton_Show.
            if (preferences.GetText(LeftShotKey) != today)
                Analytics.SendToServices($"LeftButton_{(show ? "Show" : "Hide")}");
            // Must come after the comparison, or the event would never be sent.
            preferences.Set(LeftShotKey, today);
        }
    }

    /// <summary>The mode's name in the events.</summary>
    private static string NameOf(GameMode? mode) => mode switch
    {
        GameMode.FreeForAll => "FFA",
        GameMode.DeathMatch => "Team",
        GameMode.Conquest => "Conquest",
        GameMode.CaptureTheFlag => "CTF",
        GameMode.LastManStanding => "LastMan",
        GameMode.HardcoreDeathMatch => "HardcoreTeam",
        _ => "unknow",
    };

    /// <summary>Players without a finished battle also send each event once with the prefix "Tutorial".</summary>
    private static void ReportWithTutorialEvent(string name, params (string Key, object? Value)[] parameters)
    {
        // The full event goes out on each call, whatever the player's progress.
        Analytics.Report(name, parameters);
        // The tutorial variant carries no parameters. Without a user profile the pattern fails and
        // only the plain event is sent.
        if (App.UserProfile is { Stats.Battles: 0 })
            Analytics.ReportOnce($"Tutorial{name}");
    }

    /// <summary>
    /// For StartMatchError with code 7, Report gets StartMatchError with Error "7", and the
    /// services get StartMatchError_7, which has no parameters.
    /// </summary>
    private static void ReportError(string name, int code)
    {
        Analytics.Report(name, ("Error", $"{code}"));
        Analytics.SendToServices($"{name}_{code}");
    }

    /// <summary>
    /// The key is present even outside a tournament, with the value "none".
    /// </summary>
    private static (string Key, object? Value) Challenge(TournamentData? tournament) => ("Challenge", tournament?.Name ?? "none");

    /// <summary>
    /// Fields that identify a match. Map holds the id of the play data, while MapId and ModeId are
    /// looked up through it in the game data.
    /// </summary>
    private static (string Key, object? Value)[] Describe(MatchInfo? match)
    {
        // A null match skips the lookup. Map and BattleId are then null, while MapId and ModeId
        // fall back to their default values, as they also do when no play data is found.
        var play = match == null ? null : GameData.Current.Plays.Get(match.PlayDataId);
        return [("Map", match?.PlayDataId), ("BattleId", match?.BattleId), ("MapId", play?.MapSceneId ?? default), ("ModeId", play?.ModeId
            ?? default)];
    }

    /// <summary>
    /// Fields for a match that is left, interrupted or resumed; source is passed on as the caller
    /// gave it. Spectating is added only when the match has a tank, so its absence differs from
    /// false. The cast gives both branches of the conditional a common type to spread.
    /// </summary>
    private static (string Key, object? Value)[] Describe(string source, MatchContext match) =>
    [
        ("Source", source),
        ("BattleMode", NameOf(match.Mode)),
        .. Describe(match.Info),
        ("MatchTime", match.GameTime),
        ("PartyMembers", match.PartyMembers),
        Challenge(match.Tournament),
        ("Playing", match.Playing),
        .. Analytics.PlayerProfileInfo(App.UserProfile),
        .. match.Tank is { } tank ? (IEnumerable<(string, object?)>)[("Spectating", tank.Spectating)] : [],
    ];

    /// <summary>
    /// Outside team modes the split is reported as 0 and 0, but the total still adds both
    /// arguments: 3 and 4 give 7, 3, 4 with teams and 7, 0, 0 without.
    /// </summary>
    private static (string Key, object? Value)[] CountPlayers(bool isTeams, int allies, int enemies) =>
        [("NumTotal", allies + enemies), ("NumAllies", isTeams ? allies : 0), ("NumEnemies", isTeams ? enemies : 0)];

    /// <summary>
    /// Used by both MatchKill and MatchDeath, so the two events can be compared field by field. The
    /// opponent is the victim in the first and the destroyer in the second.
    /// </summary>
    private static (string Key, object? Value)[] DescribeShot(
        UniqueId opponentId, string ammoType, int tier, int distance, string hitType, int bots) =>
        [
            ("OpponentId", opponentId), ("AmmoType", ammoType), ("OpponentTankTier", tier), ("HitDistance", distance), ("HitType", hitType),
            ("Wolfruns", bots),
        ];

    /// <summary>
    /// Describes the local profile's current equipment, whereas DescribeBattle takes decal, pattern
    /// and skill from the battle's profile.
    /// </summary>
    private static (string Key, object? Value)[] DescribeEquipment(LocalProfile profile, TankData.Item tank)
    {
        // The upgrades form one text in the order muzzle, turret, track, chassis, engine, so
        // levels 3, 2, 1, 4 and 0 give "3:2:1:4:0". BattleProfile.Serialize puts the chassis
        // before the track, so the two orders can't be swapped.
        var parts = tank.PartsUpgrades;
        return
        [
            ("tank", tank.Name),
            ("pattern", profile.EquippedPattern?.Name ?? "none"),
            ("decal", profile.EquippedDecal?.Name ?? "none"),
            ("skill", profile.EquippedTechSkill?.Name ?? "none"),
            ("MaxTankTier", profile.MaxTankTier),
            ("CurrentTankTier", tank.Data.Tier),
            ("upgrades", $"{parts.Muzzle}:{parts.Turret}:{parts.Track}:{parts.Chassis}:{parts.Engine}"),
        ];
    }

    /// <summary>The player's statistics of the battle.</summary>
    private static List<(string Key, object? Value)> DescribeBattle(BattleProfile? battle)
    {
        // The general player fields come first and are returned alone when the battle or the user
        // profile is missing.
        List<(string, object?)> values = [.. Analytics.PlayerProfileInfo(App.UserProfile)];
        if (battle?.Stats is not { } stats || App.UserProfile is not { } profile)
            return values;
        // League and VIP state come from the local user profile, while the statistics come from
        // the battle passed in, so the amounts fit only when both belong to the same player.
        var league = profile.League;
        // Soft currency is worked out by BattlePay, with a multiplier of 1 for players without
        // VIP.
        var soft = BattlePay.OfPickups(
            league, stats.GetCollected(ItemType.SoftCurrencyItem), profile.HasVip ? profile.Data.BattleRewardMultiplier : 1);
        // Hard currency, energy and score are pickups times the league's reward for each: 3
        // pickups worth 2 are sent as 6. Reading battle.Profile requires that its Data was set if
        // the battle profile was deserialised, since it throws otherwise.
        values.AddRange(
        [
            ("BattleScore", stats.Score),
            ("BattleKills", stats.Kills),
            ("BattleDeaths", stats.Deaths),
            ("FrontHits", stats.FrontHits),
            ("BackHits", stats.BackHits),
            ("SideHits", stats.SideHits),
            ("DistanceDriven", stats.DistanceDriven),
            ("CollectSoft", soft),
            ("CollectHard", stats.GetCollected(ItemType.HardCurrencyItem) * league.RewardDropHard),
            ("CollectEnergy", stats.GetCollected(ItemType.GasItem) * league.RewardDropGas),
            ("CollectScore", stats.GetCollected(ItemType.ScoreItem) * league.RewardDropScore),
            ("Decal", battle.Profile.EquippedDecal?.UniqueId ?? default),
            ("Pattern", battle.Profile.EquippedPattern?.UniqueId ?? default),
            ("Skill", battle.Profile.EquippedTechSkill?.Name ?? "none"),
            ("UsedCards", NamesOf(stats.ConsumedCards.Select(card => card.CardId))),
            ("BattleDeck", NamesOf(stats.OriginalCards)),
        ]);
        // Each ammo adds three fields whose keys contain its name, so the set of keys varies from
        // battle to battle.
        foreach (var (id, used) in stats.ConsumedAmmo)
        {
            // Ammo whose id yields no name in the game data is left out, since the keys couldn't
            // be formed.
            if (GameData.Current.Ammo.Get(id)?.Name is { } name)
                values.AddRange(
                    [
                        ($"UsedAmmo_{name}", used.Shots),
                        ($"AvailableAmmo_{name}", used.Original),
                        ($"AverageAmmoDist_{name}", used.AverageDistance),
                    ]);
        }
        return values;
    }

    /// <summary>
    /// Ids without a card in the game data are dropped, and repeated cards stay repeated. Cards
    /// named A and B with an unknown id between them give "A-B"; if no name is left, the result is
    /// "none" rather than an empty text.
    /// </summary>
    private static string NamesOf(IEnumerable<UniqueId> cards) =>
        string.Join(
            '-', cards.Select(GameData.Current.Cards.Get).OfType<PowerUpCardData>().Select(card => card.Name)) is { Length: > 0 } names
            ? names
            : "none";
}
