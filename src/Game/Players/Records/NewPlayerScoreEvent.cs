namespace Duskroll.Players.Records;

/// The level rewards of a new player.
public sealed class NewPlayerScoreEvent
{
    public DateTime startDate, endDate;
    public bool enabled;
    public List<string>? claimedRewards;
}
