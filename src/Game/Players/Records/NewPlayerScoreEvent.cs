namespace Duskroll.Players.Records;

/// <summary>Level rewards for new players.</summary>
public sealed class NewPlayerScoreEvent
{
    public DateTime startDate, endDate;
    public bool enabled;
    public List<string>? claimedRewards;
}
