/*
 * Passes requests for crates, packs, draws and side shops to the player or to the object that
 * keeps the matching state, such as Savings, LuckyDraw, CardShop, SeasonShop or PointsStore.
 * Refusals come from there, as nothing is checked here. Where a call returns its contents, these
 * are wrapped as chestRewards; where it doesn't, the response is taken from player.Opened once the
 * call is done.
 */
using System.Text.Json.Nodes;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

/// <summary>Crates in their slots, the battle pack, the piggy bank, the lucky draw, and the shops beside the store.</summary>
public static class CrateRoutes
{
    [Route(MetagameHandler.GetUserSlots)]
    public static ChestSlots GetUserSlots(Player player) => new() { chestSlots = player.CrateSlots };

    /// <summary>
    /// Returns the chest as it stands after the start, so the client needn't ask for the slots
    /// again.
    /// </summary>
    [Route(MetagameHandler.StartOpeningChest)]
    public static JsonObject StartOpeningChest(Player player, int slotIndex) =>
        new() { ["chest"] = Json.Write(player.StartOpening(slotIndex)) };

    /// <summary>
    /// Differs from OpenChestEarlier only in forGold: here the slot is opened without paying gold,
    /// there with it.
    /// </summary>
    [Route(MetagameHandler.OpenChest)]
    public static JsonObject OpenChest(Player player, int slotIndex) => Write(player.OpenSlot(slotIndex, forGold: false));

    [Route(MetagameHandler.OpenChestEarlier)]
    public static JsonObject OpenChestEarlier(Player player, int slotIndex) => Write(player.OpenSlot(slotIndex, forGold: true));

    /// <summary>
    /// Without a pack the response is an empty object: the key is left out instead of being null.
    /// </summary>
    [Route(MetagameHandler.GetBattlePack)]
    public static JsonObject GetBattlePack(Player player) =>
        player.Savings.Pack is { } pack ? new() { ["battlePack"] = Json.Write(pack) } : [];

    /// <summary>The response contains the final balances, which replace the client's.</summary>
    [Route(MetagameHandler.OpenBattlePack)]
    public static JsonObject OpenBattlePack(Player player)
    {
        var contents = player.Savings.OpenPack();
        // Read only after OpenPack, so that the balances include what the pack contained. Taken
        // earlier, they would set the client back to the amounts before the opening.
        var (user, balance) = (player.User, new JsonObject());
        (balance["softCurrency"], balance["hardCurrency"]) = (user.softCurrency, user.hardCurrency);
        // The key is sent only when the player has such a date; otherwise the client gets no value
        // to replace its own with.
        if (user.freeEnergyEndingDate is { } end)
            balance["freeEnergyEndingDate"] = Json.Write(end);
        // Savings.Pack is read again here and shows the pack as OpenPack left it, while contents
        // holds what came out of it.
        return new() { ["chestRewards"] = Json.Write(contents), ["battlePack"] = Json.Write(player.Savings.Pack!), ["user"] = balance };
    }

    [Route(MetagameHandler.GetPiggyBank)]
    public static PiggyBank GetPiggyBank(Player player) => player.Account.PiggyBank;

    /// <summary>
    /// A crate that can't be given is reported as isGiven false in a normal response.
    /// </summary>
    [Route(MetagameHandler.GiveReviewReward)]
    public static JsonObject GiveReviewReward(Player player, int slotIndex) => new() { ["isGiven"] = player.GiveReviewCrate(slotIndex) };

    [Route(StoreHandler.SawCrates)]
    public static void SawCrates(Player player, List<UniqueId> crateIds) => player.AcknowledgeCrates(crateIds);

    [Route(StoreHandler.SingleLuckDraw)]
    public static LuckDrawReward SingleLuckDraw(Player player, string type) => player.LuckyDraw.DrawOnce(type);

    [Route(StoreHandler.TenTimesLuckDraw)]
    public static LuckDrawReward TenTimesLuckDraw(Player player) => player.LuckyDraw.DrawTenTimes();

    [Route(StoreHandler.ClaimLuckDrawExtraRewards)]
    public static ClanWarRewards ClaimLuckDrawExtraRewards(Player player, string target)
    {
        // The gift's crates reach the response through player.Opened, so this has to run before
        // the list is read.
        player.LuckyDraw.CollectGift(target);
        return new() { rewards = player.Opened };
    }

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

    /// <summary>
    /// Buys num of a pack with the season's coins. The count goes to SeasonShop.Buy unchecked by
    /// this method, which only reports the crates opened by the purchase.
    /// </summary>
    [Route(IntegralStoreHandler.ExchangeToken)]
    public static ClanWarRewards ExchangeToken(Player player, UniqueId packId, int num)
    {
        player.SeasonShop.Buy(packId, num);
        return new() { rewards = player.Opened };
    }

    [Route(MetagameHandler.GetPointsStoreMissions)]
    public static PointsStoreData GetPointsStoreMissions(Player player) => player.PointsStore.Show();

    [Route(MetagameHandler.ClaimPointsStoreReward)]
    public static void ClaimPointsStoreReward(Player player, string rewardId) => player.PointsStore.Buy(rewardId);

    /// <summary>
    /// Shared by both ways of opening a slot, which therefore answer in the same shape.
    /// </summary>
    private static JsonObject Write(ChestRewards contents) => new() { ["chestRewards"] = Json.Write(contents) };
}
