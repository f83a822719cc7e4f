namespace Duskroll.Players.Records;

/// <summary>The level rewards of a new player.</summary>
public sealed class NewPlayerScoreEvent
{
    public DateTime startDate, endDate;
    public bool enabled;
    public List<string>? claimedRewards;
}
