namespace Duskroll.Players.Records;

/// <summary>Rewards of one or ten lucky draws.</summary>
public sealed class LuckDrawReward
{
    public UserProfile? user;
    public List<Email.Annex>? rewards;
    public int index;
    public Clans.ClanWarRewards? chestRewards;
}
