namespace Duskroll.Players.Records;

/// What one or ten draws gave.
public sealed class LuckDrawReward
{
    public UserProfile? user;
    public List<Email.Annex>? rewards;
    public int index;
    public Clans.ClanWarRewards? chestRewards;
}
