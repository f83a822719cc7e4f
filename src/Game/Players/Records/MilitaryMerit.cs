namespace Duskroll.Players.Records;

/// <summary>The player's progress in one category of orders.</summary>
public sealed class MilitaryMerit
{
    public int category;
    public DateTime dailyResetTime;
    public int dailyScore, totalScores;
    public bool hasExtraRewards, hasExtraGear;
    public List<int>? receivedRewards, receivedExtraRewards;
    public DateTime startDate, endDate;
    public string? version;

    /// <summary>Contents of the crates opened by the last request.</summary>
    public Clans.ClanWarRewards? chestRewards;

    /// <summary>True between the start and the end date.</summary>
    public bool IsInactivityTime() => App.ServerTime is var now && startDate <= now && now < endDate;
}
