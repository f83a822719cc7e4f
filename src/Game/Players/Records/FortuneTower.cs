namespace Duskroll.Players.Records;

/// <summary>The player's progress in the fortune tower.</summary>
public sealed class FortuneTower
{
    public int level, deathCount;
    public bool isFree, adResurgence;
    public Email.Annex? totalRewards;
    public List<Email.Annex>? currentRewards;
    public int status;
    public bool isInTower;
    public int currentCostGold;

    /// <summary>Contents of the crates opened by the last request.</summary>
    public Clans.ClanWarRewards? chestRewards;
}
