namespace Duskroll.Battle.Net;

/// <summary>Services of the other servers that a match on a room server needs. Callbacks run on the match's thread.</summary>
public interface IMatchHost
{
    /// <summary>Takes gold from a player's account; the answer is false when there was too little. After a lost answer the gold may be gone
    /// all the same: what the match report doesn't count as spent is refunded.</summary>
    void ChargeGold(MatchSeat seat, int gold, string what, Action<bool> answer);

    /// <summary>Called when a player's first tank spawns; the battle's entry cost is due then.</summary>
    void ReportJoined(MatchSeat seat);

    /// <summary>Called when a player lost the last life in a match without respawn.</summary>
    void ReportEliminated(MatchSeat seat);

    /// <summary>Called when a player has left or lost the connection, with the stock that the battle used: the rest may be taken into
    /// another battle. Called again when a player who had left is back.</summary>
    void ReportLeft(MatchSeat seat, UsedStock used);

    /// <summary>Reports the match's result, once. Players get it after <paramref name="kept"/> was called.</summary>
    void ReportResult(MatchReport report, Action kept);
}
