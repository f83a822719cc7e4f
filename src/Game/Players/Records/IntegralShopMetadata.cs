/*
 * Holds the shop's settings beside the player's purchases, both keyed by UniqueId, and converts
 * the date texts through ServerDate.Parse when they are read.
 */
namespace Duskroll.Players.Records;

/// <summary>The token shop: its dates, its packs and the player's purchases.</summary>
public sealed class IntegralShopMetadata
{
    public bool enable;
    public string? startDate, endDate;
    public UniqueId levelUnlocked;
    public int proportion;
    public UniqueId tokenId;
    public Dictionary<UniqueId, IntegralStorePack>? packs;
    public PurchasedData? userIntegralStore;

    /// <summary>
    /// Parsed again on each read, so a changed startDate takes effect at once.
    /// </summary>
    public DateTime? StartDate => ServerDate.Parse(startDate);

    public DateTime? EndDate => ServerDate.Parse(endDate);

    public sealed class IntegralStorePack
    {
        public int buyLimit, costTokenNum;
        public Email.Annex? rewards;
    }

    public sealed class PurchasedData
    {
        public Dictionary<UniqueId, int>? buyPacks;
    }
}
