namespace Duskroll.Social.Legions;

/// The rules of the clan wars.
public sealed class ClanWarData
{
    /// How much each common battle that a clan won adds to its score, in percent.
    public int SyncBattleWinBonusPercentage { get; set; }
}
