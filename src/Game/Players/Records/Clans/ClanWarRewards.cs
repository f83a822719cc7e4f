namespace Duskroll.Players.Records.Clans;

/// The contents of all chests that a claim gave.
public sealed class ClanWarRewards
{
    public List<ChestRewards>? rewards;
}
