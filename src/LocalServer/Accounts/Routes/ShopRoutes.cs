/*
 * Handles purchases, claims of gifts and coupons, and the offers shown to a player. Most routes
 * first let the player object buy, claim or grant something, and then build the answer from what
 * that left behind, often the crates in player.Opened. That order matters, because the answer is
 * read from the player's state. Refused requests end in a Refusal. Counts of seen offers are kept
 * per account, while the offers themselves are shared by the whole server.
 */
using Duskroll.Career;
using Duskroll.Events;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

/// <summary>Purchases and deliveries.</summary>
public static class ShopRoutes
{
    [Route(StoreHandler.BuyItem)]
    public static Order BuyItem(Player player, string type, UniqueId itemId, string currencyType, int packNum = 1)
    {
        // Has to run before the answer is built, which reads the crates from player.Opened.
        var order = player.Buy(type, itemId, currencyType, packNum);
        // The crates are sent twice: merged into one as chestRewards, and singly as chests. Both
        // are null when the purchase opened none.
        return new Order
        {
            orderId = order.id,
            chestRewards = Together(player.Opened),
            chests = player.Opened.Count == 0 ? null : player.Opened,
        };
    }

    [Route(StoreHandler.ClaimItem)]
    public static void ClaimItem(Player player, UniqueId orderId, int? hardCurrency = null) => player.Claim(orderId, hardCurrency);

    /// <summary>Called before a payment whose contents only the server knows.</summary>
    [Route(MetagameHandler.ServerAck)]
    public static void ServerAck(Player player, string type = "", int bankLoad = 0)
    {
        // The default type, an empty string, is refused too.
        if (type != "piggyBank")
            throw new Refusal("Nobody sells that");
        player.Savings.PromiseBank(bankLoad);
    }

    [Route(StoreHandler.ClaimHcRewardCoupon)]
    public static HcRewardCouponInfo ClaimHcRewardCoupon(Player player, UniqueId rewardId)
    {
        player.ClaimRewardCoupon(rewardId);
        // Read from the user after the claim, so the answer shows the new state. A missing expiry
        // date is sent as the type's default value.
        return new()
        {
            activeVipHcRewardId = player.User.activeVipHcRewardId,
            activeVipHcRewardExpiringDate = player.User.activeVipHcRewardExpiringDate ?? default,
            pendingVipHcRewardsIds = player.User.pendingVipHcRewardsIds,
        };
    }

    /// <summary>The gift for becoming a VIP for the first time. The answer has no list of crates when the player already had it.</summary>
    [Route(StoreHandler.ClaimNewVipRewards)]
    public static ClanWarRewards ClaimNewVipRewards(Player player, AccountServer server)
    {
        if (player.User.vipInitialDate == null)
            throw new Refusal("He is no VIP yet");
        // Has to be read before the next line sets the flag, or nobody would count as new.
        var isNew = !player.Account.HasVipGift;
        player.Account.HasVipGift = true;
        // The empty answer covers two cases: the player already had the gift, or the configuration
        // has none.
        if (!isNew || server.Configuration.Values.activity?.newVipRewards is not { } gift)
            return new();
        player.Grant(gift);
        return new() { rewards = player.Opened };
    }

    /// <summary>The bonus of the first payment.</summary>
    [Route(StoreHandler.ClaimNewFirstIapRewards)]
    public static ClanWarRewards ClaimNewFirstIapRewards(Player player, AccountServer server)
    {
        player.ClaimFirstPurchase(server.Configuration.Values.activity);
        return new() { rewards = player.Opened };
    }

    [Route(StoreHandler.ClaimMultiPacksReward)]
    public static ClanWarRewards ClaimMultiPacksReward(Player player)
    {
        // Takes one set per request, so a player with two open sets has to call twice. Without an
        // open set the default pair comes back, whose gift is null.
        var (set, gift) = player.OpenSets.FirstOrDefault();
        if (gift == null)
            throw new Refusal("He hasn't completed a set");
        // Records the set as claimed under its parsed id, before the gift is granted.
        player.Account.ClaimedSets.Add(UniqueId.Parse(set));
        player.Grant(gift);
        return new() { rewards = player.Opened };
    }

    [Route(StoreHandler.WillRestorePurchases)]
    public static void WillRestorePurchases(Player player)
    {
    }

    [Route(StoreHandler.GetActiveRemoteOffers)]
    public static RemoteOffers GetActiveRemoteOffers(Player player, AccountServer server)
    {
        // Copies the offers by way of JSON, because the server's object is shared: writing view
        // counts into it would show one player's counts to others.
        var own = Json.Read<RemoteOffers>(Json.Write(server.RemoteOffers))!;
        // An offer this player hasn't seen has no entry and gets the default count.
        foreach (var (id, offer) in own.offers!)
            offer.views = player.Account.OfferViews.GetValueOrDefault(id);
        return own;
    }

    [Route(StoreHandler.SawRemoteOffer)]
    public static void SawRemoteOffer(Player player, AccountServer server, UniqueId offerId)
    {
        // Ids the server doesn't offer are ignored, so a client can't fill the account with
        // entries for made-up offers.
        if (server.RemoteOffers.offers!.ContainsKey(offerId))
            player.Account.OfferViews[offerId] = player.Account.OfferViews.GetValueOrDefault(offerId) + 1;
    }

    /// <summary>Merges the contents of several crates into one.</summary>
    private static ChestRewards? Together(List<ChestRewards> opened)
    {
        // No crate gives null, and a single one is returned as it is.
        if (opened.Count < 2)
            return opened.FirstOrDefault();
        // Crates without special prizes are skipped, so the list can be empty; the merged crate
        // then has empty prize lists rather than null.
        var prizes = opened.Select(crate => crate.specialPrizes).OfType<ChestRewards.SpecialPrizes>().ToList();
        // The merged crate takes the id of the first one. Amounts are added up, and cards are
        // grouped by key first, since a key may occur in several crates: 3 and 2 of the same card
        // become one entry of 5. Missing cards count as none.
        return new()
        {
            chestId = opened[0].chestId,
            softCurrency = opened.Sum(crate => crate.softCurrency),
            hardCurrency = opened.Sum(crate => crate.hardCurrency),
            energy = opened.Sum(crate => crate.energy),
            unlimitedEnergyTime = opened.Sum(crate => crate.unlimitedEnergyTime),
            cards = opened.SelectMany(crate => crate.cards ?? []).GroupBy(card => card.Key)
                .ToDictionary(card => card.Key, card => new CardAmount { amount = card.Sum(some => some.Value.amount) }),
            specialPrizes = new()
            {
                patternDecal = [.. prizes.SelectMany(prize => prize.patternDecal ?? [])],
                unlimitedEnergy = [.. prizes.SelectMany(prize => prize.unlimitedEnergy ?? [])],
                ammo = [.. prizes.SelectMany(prize => prize.ammo ?? [])],
                tokens = [.. prizes.SelectMany(prize => prize.tokens ?? [])],
            },
        };
    }
}
