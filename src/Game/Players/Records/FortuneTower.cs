namespace Duskroll.Players.Records;

/// The player's climb in the fortune tower.
public sealed class FortuneTower
{
    public int level, deathCount;
    public bool isFree, adResurgence;
    public Email.Annex? totalRewards;
    public List<Email.Annex>? currentRewards;
    public int status;
    public bool isInTower;
    public int currentCostGold;

    /// The crates that were opened with the last answer.
    public Clans.ClanWarRewards? chestRewards;
}
