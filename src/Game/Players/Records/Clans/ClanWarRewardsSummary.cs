namespace Duskroll.Players.Records.Clans;

/// <summary>Crates that the player gets for the last clan war.</summary>
public sealed class ClanWarRewardsSummary
{
    public bool enoughContribution;
    public List<UniqueId>? chests;
}
