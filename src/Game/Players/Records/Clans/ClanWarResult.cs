/*
 * Holds both sides of a war and derives their scores with the bonus applied. Each side's bonus
 * comes from its own count of wins, and is then combined with its raw score. The derived values
 * are computed on every read, so they follow the fields.
 */
namespace Duskroll.Players.Records.Clans;

/// <summary>Result of a clan war.</summary>
public sealed class ClanWarResult
{
    public UniqueId id, clanId, opponentId, clanBadgeBg, clanBadgePattern, opponentBadgeBg, opponentBadgePattern;
    public int clanScore, opponentScore, clanDeltaMedals, opponentDeltaMedals;
    public DateTime startDate, endDate, createdAt, updatedAt;
    public string? clanName, opponentName;
    public bool valid;
    public long clanSyncBattleWins, opponentSyncBattleWins;

    /// <summary>
    /// Adds the wins of both sides, so 3 and 2 give 5.
    /// </summary>
    public long ClanBattleCount => clanSyncBattleWins + opponentSyncBattleWins;

    public float ClanSyncWarBonus => SyncWarBonus.Of(clanSyncBattleWins);

    public float OpponentSyncWarBonus => SyncWarBonus.Of(opponentSyncBattleWins);

    public long ClanModifiedScore => SyncWarBonus.Apply(clanScore, ClanSyncWarBonus);

    public long OpponentModifiedScore => SyncWarBonus.Apply(opponentScore, OpponentSyncWarBonus);
}
