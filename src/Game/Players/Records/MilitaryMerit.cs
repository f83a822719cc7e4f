namespace Duskroll.Players.Records;

/// The player's progress on one track of the merit pass.
public sealed class MilitaryMerit
{
    public int category;
    public DateTime dailyResetTime;
    public int dailyScore, totalScores;
    public bool hasExtraRewards, hasExtraGear;
    public List<int>? receivedRewards, receivedExtraRewards;
    public DateTime startDate, endDate;
    public string? version;

    /// Whether the track runs now.
    public bool IsInactivityTime() => App.ServerTime is var now && startDate <= now && now < endDate;
}
