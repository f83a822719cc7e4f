namespace Duskroll.Players.Records;

/// <summary>The player's climb in the fortune tower.</summary>
public sealed class FortuneTower
{
    public int level, deathCount;
    public bool isFree, adResurgence;
    public Email.Annex? totalRewards;
    public List<Email.Annex>? currentRewards;
    public int status;
    public bool isInTower;
    public int currentCostGold;

    /// <summary>The crates that were opened with the last answer.</summary>
    public Clans.ClanWarRewards? chestRewards;
}
