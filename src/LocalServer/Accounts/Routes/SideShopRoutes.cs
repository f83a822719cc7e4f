/*
 * Connects the requests for the card shop, the season's shop and the points store to the matching
 * objects of the player, which do the buying. The routes only pass arguments on and shape the
 * answers. The season's shop combines the running season's data with the number of packs that the
 * account has bought.
 */
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

/// <summary>The shops beside the store.</summary>
public static class SideShopRoutes
{
    [Route(StoreHandler.GetPowerupShop)]
    public static PowerupShop GetPowerupShop(Player player) => player.CardShop.Today;

    [Route(StoreHandler.BuyPowerup)]
    public static void BuyPowerup(Player player, UniqueId powerupId) => player.CardShop.Buy(powerupId);

    /// <summary>Returns the season's shop. Between two seasons the response has no dates: an end in the past would make the client remove
    /// the coins.</summary>
    [Route(IntegralStoreHandler.GetMetadata)]
    public static IntegralShopMetadata GetMetadata(Player player) => player.SeasonShop.Running is not { } shop ? new() : new()
    {
        enable = true,
        startDate = shop.startDate,
        endDate = shop.endDate,
        levelUnlocked = shop.levelUnlocked,
        proportion = shop.proportion,
        tokenId = shop.tokenId,
        packs = shop.packs,
        userIntegralStore = new() { buyPacks = player.Account.Coins.Bought },
    };

    [Route(IntegralStoreHandler.ExchangeToken)]
    public static ClanWarRewards ExchangeToken(Player player, UniqueId packId, int num)
    {
        // Comes before the answer is built, so that player.Opened already holds the crates from
        // this exchange.
        player.SeasonShop.Buy(packId, num);
        return new() { rewards = player.Opened };
    }

    [Route(MetagameHandler.GetPointsStoreMissions)]
    public static PointsStoreData GetPointsStoreMissions(Player player) => player.PointsStore.Show();

    [Route(MetagameHandler.ClaimPointsStoreReward)]
    public static void ClaimPointsStoreReward(Player player, string rewardId) => player.PointsStore.Buy(rewardId);
}
