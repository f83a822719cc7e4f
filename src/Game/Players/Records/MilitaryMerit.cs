namespace Duskroll.Players.Records;

/// <summary>The player's progress on one track of the merit pass.</summary>
public sealed class MilitaryMerit
{
    public int category;
    public DateTime dailyResetTime;
    public int dailyScore, totalScores;
    public bool hasExtraRewards, hasExtraGear;
    public List<int>? receivedRewards, receivedExtraRewards;
    public DateTime startDate, endDate;
    public string? version;

    /// <summary>The crates that were opened with the last answer.</summary>
    public Clans.ClanWarRewards? chestRewards;

    /// <summary>Whether the track runs now.</summary>
    public bool IsInactivityTime() => App.ServerTime is var now && startDate <= now && now < endDate;
}
