/*
 * Names the server routes for purchases, offers, draws, tech upgrades, check-ins and event
 * rewards. Each value is "metagame.storeHandler." and the constant's name with a small first
 * letter, so BuyItem gives "metagame.storeHandler.buyItem". Code that needs a route should take it
 * from here, because a misspelt string would compile and show up only when the request is made.
 */
namespace Duskroll.Server.Routes;

/// <summary>Routes for purchases, orders and the shop's rewards.</summary>
public static class StoreHandler
{
    /// <summary>
    /// Items and power-ups are bought through different routes; BuyPowerup is the other.
    /// </summary>
    public const string BuyItem = "metagame.storeHandler.buyItem";
    public const string GetPowerupShop = "metagame.storeHandler.getPowerupShop";
    public const string BuyPowerup = "metagame.storeHandler.buyPowerup";
    public const string ClaimItem = "metagame.storeHandler.claimItem";
    public const string GetActiveRemoteOffers = "metagame.storeHandler.getActiveRemoteOffers";
    public const string SawRemoteOffer = "metagame.storeHandler.sawRemoteOffer";
    public const string AskForVipPointsLogin = "metagame.storeHandler.askForVipPointsLogin";
    public const string ClaimHcRewardCoupon = "metagame.storeHandler.claimHcRewardCoupon";
    public const string WillRestorePurchases = "metagame.storeHandler.willRestorePurchases";
    public const string ClaimNewFirstIapRewards = "metagame.storeHandler.claimNewFirstIapRewards";
    public const string ClaimNewVipRewards = "metagame.storeHandler.claimNewVipRewards";
    public const string ClaimMultiPacksReward = "metagame.storeHandler.claimMultiPacksReward";
    /// <summary>
    /// The number of draws is part of the route's name: one draw and ten draws are separate routes,
    /// not one route with a count.
    /// </summary>
    public const string SingleLuckDraw = "metagame.storeHandler.singleLuckDraw";
    public const string TenTimesLuckDraw = "metagame.storeHandler.tenTimesLuckDraw";
    public const string ClaimLuckDrawExtraRewards = "metagame.storeHandler.claimLuckDrawExtraRewards";
    public const string ConsumeInventoryItem = "metagame.storeHandler.consumeInventoryItem";
    /// <summary>
    /// Selecting and deselecting have a route each, unlike the clan routes that join two opposite
    /// decisions in one.
    /// </summary>
    public const string SelectTechUpgrade = "metagame.storeHandler.selectTechUpgrade";
    public const string DeselectTechUpgrade = "metagame.storeHandler.deselectTechUpgrade";
    public const string ConvertTechPoints = "metagame.storeHandler.convertTechPoints";
    public const string GetCheckInRewards = "metagame.storeHandler.getCheckInRewards";
    public const string GetAccumulativeActivity = "metagame.storeHandler.getAccumulativeActivity";
    public const string SawCrates = "metagame.storeHandler.sawCrates";
    public const string ClaimAccumulativeActivityReward = "metagame.storeHandler.claimAccumulativeActivityReward";
    public const string GetXmasEvent = "metagame.storeHandler.getXmasEvent";
    /// <summary>
    /// The event's name comes before the verb here, in the constant as in the route, so a search
    /// for names that start with "Claim" or "Collect" misses it.
    /// </summary>
    public const string XmasEventCollectBigReward = "metagame.storeHandler.xmasEventCollectBigReward";
}
