/*
 * Extends the common result with a player's own counters and flags, which AddResults writes into
 * the "results" object that CreatePlayerJson of the base class has already begun. The properties
 * are plain storage, filled elsewhere before that call. The JSON names are a contract with the
 * receiver and differ from the property names in places, so renaming a property must not change
 * its key.
 */
using System.Text.Json.Nodes;
using Duskroll.Data;

namespace Duskroll.Battle.Net;

/// <summary>Result of a player, with everything that counts for rewards and missions.</summary>
public sealed class MatchEndUserInfo : MatchEndBattleHistoryInfo
{
    public bool Victory { get; set; }

    public int ShotsFired { get; set; }

    public int ShotsHit { get; set; }

    public int DistanceDriven { get; set; }

    /// <summary>Score without that of pickups.</summary>
    public int KillsScore { get; set; }

    public int SoftPacks { get; set; }

    public int HardPacks { get; set; }

    public int ScorePacks { get; set; }

    public int GasPacks { get; set; }

    public int DamageInflicted { get; set; }

    public bool HasFirstKill { get; set; }

    public int HitsAtEnemyRear { get; set; }

    public int MaxComboMultiplier { get; set; }

    /// <summary>Number of pickups of all kinds.</summary>
    public int DropsTotal { get; set; }

    public int CommonPowerupsUsed { get; set; }

    public int RarePowerupsUsed { get; set; }

    public int EpicPowerupsUsed { get; set; }

    public bool FFABattlePlayed { get; set; }

    public bool TeamBattlePlayed { get; set; }

    public bool ConquestBattlePlayed { get; set; }

    /// <summary>
    /// Sent as "winChallengeBattle", as 1 or 0.
    /// </summary>
    public bool WinTournamentBattle { get; set; }

    public bool GainedChest { get; set; }

    /// <summary>
    /// Null outside a tournament; the key is then left out instead of being sent empty.
    /// </summary>
    public UniqueId? TournamentId { get; set; }

    public bool ClanWarSyncBattle { get; set; }

    public bool NotifyBattleEnd { get; set; }

    /// <summary>
    /// Runs after the base class has set its keys; using one of those again, such as "kills", would
    /// overwrite the common value.
    /// </summary>
    protected override void AddResults(JsonObject results)
    {
        // The score without pickups goes out as "score", while the base class sends
        // BattleHistoryScore under its own key.
        results["score"] = KillsScore;
        results["win"] = Victory;
        results["shotsFired"] = ShotsFired;
        // ShotsHit has another name here: 10 shots with 4 hits give "shotsFired" 10 and
        // "shotsOnTarget" 4.
        results["shotsOnTarget"] = ShotsHit;
        results["distanceDriven"] = DistanceDriven;
        results["commonPowerupsUsed"] = CommonPowerupsUsed;
        results["rarePowerupsUsed"] = RarePowerupsUsed;
        results["epicPowerupsUsed"] = EpicPowerupsUsed;
        // Numbers instead of booleans: the receiver adds them up.
        results["ffaBattlePlayed"] = FFABattlePlayed ? 1 : 0;
        results["teamBattlePlayed"] = TeamBattlePlayed ? 1 : 0;
        results["conquestBattlePlayed"] = ConquestBattlePlayed ? 1 : 0;
        results["winChallengeBattle"] = WinTournamentBattle ? 1 : 0;
        results["maxComboMultiplier"] = MaxComboMultiplier;
        results["hitsAtEnemyRear"] = HitsAtEnemyRear;
        results["damageInflicted"] = DamageInflicted;
        results["firstKill"] = HasFirstKill;
        results["hardPacks"] = HardPacks;
        results["softPacks"] = SoftPacks;
        results["gasPacks"] = GasPacks;
        results["scorePacks"] = ScorePacks;
        results["dropsTotal"] = DropsTotal;
        results["gainedChest"] = GainedChest;
        if (TournamentId is { } cup)
            results["tournamentId"] = cup.ToString();
        results["clanWarSyncBattle"] = ClanWarSyncBattle;
        results["notifyBattleEnd"] = NotifyBattleEnd;
    }
}
