namespace Duskroll.Battle.Net;

/// <summary>What the authority of a match on a room server asks of the servers around it. Answers come on the match's own thread.</summary>
public interface IMatchHost
{
    /// <summary>Takes gold from a player's account; the answer tells whether there was enough. Where it doesn't come the gold may be
    /// taken all the same: what the match's report doesn't count as spent is given back.</summary>
    void Pay(MatchSeat seat, int gold, string what, Action<bool> answer);

    /// <summary>A player is in the match for the first time, which is when it costs him something.</summary>
    void Begin(MatchSeat seat);

    /// <summary>A player has lost the last life that he had in this match.</summary>
    void Fall(MatchSeat seat);

    /// <summary>A player has left, or his line is broken. He may go into another battle with what he hasn't used. Who had left is told
    /// once more when he is back.</summary>
    void Leave(MatchSeat seat, UsedStock used);

    /// <summary>Tells how the match ended, once. The players hear of it after the call back.</summary>
    void Report(MatchReport report, Action kept);
}
