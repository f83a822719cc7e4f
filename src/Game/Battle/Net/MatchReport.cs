namespace Duskroll.Battle.Net;

/// <summary>How a match ended, for the accounts of those who played it.</summary>
public sealed record MatchReport(UniqueId BattleId, UniqueId PlayDataId, int TeamA, int TeamB, IReadOnlyList<MatchReport.Entry> Players)
{
    /// <summary>By the rooms' clock. The accounts may hear of it much later.</summary>
    public DateTime Ended { get; init; }

    /// <summary>What one player did, or a bot. The statistics tell the cards and shells that were used. Who gave up, or was
    /// away for most of the battle, gets nothing. The gold is what he got something for. Who has left isn't told the result in the room.
    /// The tank is the one that he came with. Whose tank was gone at the end has no place among the others.</summary>
    public sealed record Entry(
        MatchEndBattleHistoryInfo Info, BattleStats Stats, bool HasGivenUp, int GoldSpent = 0, bool HasLeft = false,
        UniqueId? TankId = null, bool HasPlace = true);
}
