namespace Duskroll.Players.Records.Clans;

/// <summary>The chests that a clan war earned the player.</summary>
public sealed class ClanWarRewardsSummary
{
    public bool enoughContribution;
    public List<UniqueId>? chests;
}
