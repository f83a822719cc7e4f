namespace Duskroll.Players.Records;

/// <summary>What one or ten draws gave.</summary>
public sealed class LuckDrawReward
{
    public UserProfile? user;
    public List<Email.Annex>? rewards;
    public int index;
    public Clans.ClanWarRewards? chestRewards;
}
