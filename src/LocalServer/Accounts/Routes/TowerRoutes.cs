/*
 * Passes each action on the fortune tower to player.Tower and sends back the tower's resulting
 * state. Each route hands that state to Write, so all answers have the same shape.
 */
using System.Text.Json.Nodes;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

/// <summary>The fortune tower.</summary>
public static class TowerRoutes
{
    [Route(MetagameHandler.GetFortuneTower)]
    public static JsonObject GetFortuneTower(Player player) => Write(player, player.Tower.Show());

    [Route(MetagameHandler.StartFortuneTower)]
    public static JsonObject StartFortuneTower(Player player, string type) => Write(player, player.Tower.Start(type));

    [Route(MetagameHandler.UpadteFortuneTower)]
    public static JsonObject UpadteFortuneTower(Player player, int index) => Write(player, player.Tower.TurnCard(index));

    [Route(MetagameHandler.ResurgenceFortuneTower)]
    public static JsonObject ResurgenceFortuneTower(Player player, string type) => Write(player, player.Tower.Continue(type));

    [Route(MetagameHandler.CompleteFortuneTower)]
    public static JsonObject CompleteFortuneTower(Player player, string type) => Write(player, player.Tower.Leave(type));

    /// <summary>Includes the crates that were opened during this request.</summary>
    private static JsonObject Write(Player player, FortuneTower tower)
    {
        // Made into a JSON tree so that the crates can be added next to the tower's own fields.
        var told = (JsonObject)Json.Write(tower)!;
        // The action has already run as an argument of Write, so its crates are in the list.
        // Without any, the key is left out.
        if (player.Opened.Count > 0)
            told["chestRewards"] = Json.Write(new ClanWarRewards { rewards = player.Opened });
        return new() { ["fortuneTower"] = told };
    }
}
