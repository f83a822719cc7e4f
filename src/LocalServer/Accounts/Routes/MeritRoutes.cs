using System.Text.Json.Nodes;
using Duskroll.Players.Records;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

/// <summary>The military orders.</summary>
public static class MeritRoutes
{
    [Route(MetagameHandler.GetMilitaryMerit)]
    public static JsonObject GetMilitaryMerit(Player player, int category) => Answer(player.FindMerit(category));

    [Route(MetagameHandler.ClaimMilitaryMerit)]
    public static JsonObject ClaimMilitaryMerit(Player player, int category, int target, string rewardType) =>
        Answer(player.ClaimMerit(category, target, rewardType));

    [Route(MetagameHandler.ConvertMilitaryMerit)]
    public static JsonObject ConvertMilitaryMerit(Player player, int category, int target) => Answer(player.ConvertMerit(category, target));

    [Route(MetagameHandler.UpadteMilitaryMerit)]
    public static JsonObject UpdateMilitaryMerit(Player player, int category, int score) =>
        category == Events.Activity.MilitaryMeritCategory_1
            ? Answer(player.AddSeasonScore(score))
            : throw new Refusal("Only battles move this order");

    /// <summary>Without one the key isn't there.</summary>
    private static JsonObject Answer(MilitaryMerit? merit) => merit == null ? [] : new() { ["militaryMerit"] = Json.Write(merit) };
}
