namespace Duskroll.Players.Records.Clans;

/// The chests that a clan war earned the player.
public sealed class ClanWarRewardsSummary
{
    public bool enoughContribution;
    public List<UniqueId>? chests;
}
