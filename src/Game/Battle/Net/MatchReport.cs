namespace Duskroll.Battle.Net;

/// <summary>Result of a match, for the account server.</summary>
public sealed record MatchReport(UniqueId BattleId, UniqueId PlayDataId, int TeamA, int TeamB, IReadOnlyList<MatchReport.Entry> Players)
{
    /// <summary>Time on the room server's clock. The report may arrive much later.</summary>
    public DateTime Ended { get; init; }

    /// <summary>Result of a player or bot. Players who gave up, or were away for more than half of the battle, get no rewards. Stats hold
    /// the cards and shells used; GoldSpent is only what the player got something for. HasLeft: the room sends no result to the player,
    /// unless he reconnects at once. TankId is the tank of the match's start. HasPlace is false when the tank was gone at the
    /// end.</summary>
    public sealed record Entry(
        MatchEndBattleHistoryInfo Info, BattleStats Stats, bool HasGivenUp, int GoldSpent = 0, bool HasLeft = false,
        UniqueId? TankId = null, bool HasPlace = true);
}
