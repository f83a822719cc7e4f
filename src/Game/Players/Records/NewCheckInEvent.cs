namespace Duskroll.Players.Records;

/// <summary>The check-in calendar: a week of daily gifts, and which of them the player has collected.</summary>
public sealed class NewCheckInEvent
{
    public DateTime startDate, endDate;
    public bool enabled;
    public List<int>? collectedList;
    public List<Email.Annex>? rewards;
    public Email.Annex? reward;
    public Clans.ClanWarRewards? chestRewards;
    public int currentNumber;
    public List<int>? fillCheckCost;
    public int fillCheckinNum;
    public bool bigRewardCollected;
    public List<Email.Annex>? extraRewards;
    public List<int>? extraCollectedList;
    public bool extraBigRewardCollected, hasExtraRewards;
}
