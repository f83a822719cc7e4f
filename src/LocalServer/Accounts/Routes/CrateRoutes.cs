using System.Text.Json.Nodes;
using Duskroll.Players.Records;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

/// <summary>Crates in their slots, the battle pack and the piggy bank.</summary>
public static class CrateRoutes
{
    [Route(MetagameHandler.GetUserSlots)]
    public static ChestSlots GetUserSlots(Player player) => new() { chestSlots = player.CrateSlots };

    [Route(MetagameHandler.StartOpeningChest)]
    public static JsonObject StartOpeningChest(Player player, int slotIndex) =>
        new() { ["chest"] = Json.Write(player.StartOpening(slotIndex)) };

    [Route(MetagameHandler.OpenChest)]
    public static JsonObject OpenChest(Player player, int slotIndex) => Write(player.OpenSlot(slotIndex, forGold: false));

    [Route(MetagameHandler.OpenChestEarlier)]
    public static JsonObject OpenChestEarlier(Player player, int slotIndex) => Write(player.OpenSlot(slotIndex, forGold: true));

    [Route(MetagameHandler.GetBattlePack)]
    public static JsonObject GetBattlePack(Player player) =>
        player.Savings.Pack is { } pack ? new() { ["battlePack"] = Json.Write(pack) } : [];

    /// <summary>The response contains the final balances, which replace the client's.</summary>
    [Route(MetagameHandler.OpenBattlePack)]
    public static JsonObject OpenBattlePack(Player player)
    {
        var contents = player.Savings.OpenPack();
        var (user, balance) = (player.User, new JsonObject());
        (balance["softCurrency"], balance["hardCurrency"]) = (user.softCurrency, user.hardCurrency);
        if (user.freeEnergyEndingDate is { } end)
            balance["freeEnergyEndingDate"] = Json.Write(end);
        return new() { ["chestRewards"] = Json.Write(contents), ["battlePack"] = Json.Write(player.Savings.Pack!), ["user"] = balance };
    }

    [Route(MetagameHandler.GetPiggyBank)]
    public static PiggyBank GetPiggyBank(Player player) => player.Account.PiggyBank;

    [Route(MetagameHandler.GiveReviewReward)]
    public static JsonObject GiveReviewReward(Player player, int slotIndex) => new() { ["isGiven"] = player.GiveReviewCrate(slotIndex) };

    /// <summary>Called before a payment whose contents only the server knows.</summary>
    [Route(MetagameHandler.ServerAck)]
    public static void ServerAck(Player player, string type = "", int bankLoad = 0)
    {
        if (type != "piggyBank")
            throw new Refusal("Nobody sells that");
        player.Savings.PromiseBank(bankLoad);
    }

    private static JsonObject Write(ChestRewards contents) => new() { ["chestRewards"] = Json.Write(contents) };
}
