namespace Duskroll.Players.Records.Clans;

/// <summary>Contents of all crates that a claim has opened.</summary>
public sealed class ClanWarRewards
{
    public List<ChestRewards>? rewards;
}
