/*
 * Shows the military orders and lets the player claim rewards, buy points and add a season score.
 * MilitaryOrders makes the change and returns the order, which Answer then wraps for the client.
 * As the change is made before Answer runs, crates opened by it are already in player.Opened.
 */
using System.Text.Json.Nodes;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

/// <summary>The military orders.</summary>
public static class MeritRoutes
{
    [Route(MetagameHandler.GetMilitaryMerit)]
    public static JsonObject GetMilitaryMerit(Player player, int category) => Answer(player, player.MilitaryOrders.Find(category));

    [Route(MetagameHandler.ClaimMilitaryMerit)]
    public static JsonObject ClaimMilitaryMerit(Player player, int category, int target, string rewardType) =>
        Answer(player, player.MilitaryOrders.Claim(category, target, rewardType));

    [Route(MetagameHandler.ConvertMilitaryMerit)]
    public static JsonObject ConvertMilitaryMerit(Player player, int category, int target) =>
        Answer(player, player.MilitaryOrders.BuyPoints(category, target));

    /// <summary>
    /// The client may report a score for this one category; a score sent for another is refused
    /// before any order is touched.
    /// </summary>
    [Route(MetagameHandler.UpadteMilitaryMerit)]
    public static JsonObject UpdateMilitaryMerit(Player player, int category, int score) =>
        category == Events.Activity.MilitaryMeritCategory_1
            ? Answer(player, player.MilitaryOrders.AddSeasonScore(score))
            : throw new Refusal("Only battles move this order");

    /// <summary>Leaves the key out without an order. Includes the crates that were opened during this request.</summary>
    private static JsonObject Answer(Player player, MilitaryMerit? merit)
    {
        if (merit == null)
            return [];
        var told = Json.Write(merit)!;
        // The crates go inside the order's own object, not beside it, and the key is absent when
        // none were opened.
        if (player.Opened.Count > 0)
            told["chestRewards"] = Json.Write(new ClanWarRewards { rewards = player.Opened });
        return new() { ["militaryMerit"] = told };
    }
}
