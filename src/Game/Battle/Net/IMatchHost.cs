namespace Duskroll.Battle.Net;

/// What the authority of a match on a room server asks of the servers around it. Answers come on the match's own thread.
public interface IMatchHost
{
    /// Takes gold from a player's account; the answer tells whether there was enough. Where it doesn't come the gold may be
    /// taken all the same: what the match's report doesn't count as spent is given back.
    void Pay(MatchSeat seat, int gold, string what, Action<bool> answer);

    /// A player is in the match for the first time, which is when it costs him something.
    void Begin(MatchSeat seat);

    /// Tells how the match ended, once. The players hear of it after the call back.
    void Report(MatchReport report, Action kept);
}
