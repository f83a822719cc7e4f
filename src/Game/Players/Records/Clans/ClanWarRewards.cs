namespace Duskroll.Players.Records.Clans;

/// <summary>The contents of all chests that a claim gave.</summary>
public sealed class ClanWarRewards
{
    public List<ChestRewards>? rewards;
}
