using Duskroll.Career;
using Duskroll.Core;
using Duskroll.Events;
using Duskroll.Offers;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.LocalServer.Accounts;

// Personal offers and gifts.
public sealed partial class Player
{
    /// <summary>Days of absence after which a player counts as coming back.</summary>
    private const int DaysAway = 7;

    /// <summary>Grants the bonus of the first payment, with something else in place of a tank that the player owns. It also raises the
    /// maximum of fuel.</summary>
    public void ClaimFirstPurchase(Metagame.Activity? activity)
    {
        if (!User.paying || (User.firstIapBonusStatus != LocalProfile.FIRST_IAP_BONUS_AVAILABLE
            && User.newFirstIapBonusStatus != LocalProfile.FIRST_IAP_BONUS_AVAILABLE))
            throw new Refusal("There is nothing to be had");
        User.firstIapBonusStatus = User.newFirstIapBonusStatus = LocalProfile.FIRST_IAP_BONUS_RECEIVED;
        var withTank = activity?.newFirstIapRewardsTank;
        Grant((withTank?.duroz.Exists(Owns) == true ? activity!.newFirstIapRewards : withTank) ?? new());
        User.energy = Math.Max(User.energy, MaxEnergy);
    }

    /// <summary>Unclaimed gifts of the levels reached. A tank that the player owns is replaced by its price.</summary>
    public IEnumerable<(string Key, Email.Annex Gift)> OpenLevelGifts =>
        (server.Configuration.Values.activity?.newPlayerScoreActivity?.contents ?? [])
            .Where(gift => !Account.ClaimedLevels.Contains(gift.target!) && Level.Level >= AmountOf(gift.target))
            .Select(gift => (gift.target!, (gift.rewards ?? new()).ForWhoHas(Owns, Data.Tanks)));

    /// <summary>The set of packs that is sold one by one; null until the player has bought each of them.</summary>
    public Metagame.MultiPacksActivity? FullSet =>
        server.Configuration.Values.activity?.multiPacksActivity is { enable: true, rewards: not null, packs: { Count: > 0 } packs } set
            && packs.TrueForAll(pack => HasAllOf(Data.Packs.Get(pack))) ? set : null;

    /// <summary>Unclaimed reward of a full set. A tank that the player owns is replaced by its price.</summary>
    public IEnumerable<(string Key, Email.Annex Gift)> OpenSets =>
        FullSet is { } set && !Account.ClaimedSets.Contains(set.id) ? [($"{set.id}", set.rewards!.ForWhoHas(Owns, Data.Tanks))] : [];

    /// <summary>Records a return after a long absence. Call it before the last visit is overwritten.</summary>
    public void RecordReturn()
    {
        if (Account.LastSeen != default && (DayOf(Now) - DayOf(Account.LastSeen)).Days >= DaysAway)
            Account.CameBack = Now;
    }

    /// <summary>Free packs for coming back are only for players who were away, once for each return.</summary>
    private void CheckOccasion(PackItemData pack)
    {
        if (pack is not { ConditionType: ConditionType.Comeback, BaseStoreInfo.FreeIap: true })
            return;
        if (Now - Account.CameBack > pack.ExpirationTime + MaxLatency)
            throw new Refusal("He wasn't away");
        Account.CameBack = default;
    }

    /// <summary>Starts a personal discount when one is due, and removes those that have ended.</summary>
    private void RollOverDiscountOffers()
    {
        var plan = PersonalOffers.Content;
        User.discountOffers?.RemoveAll(offer => offer.endDate <= Now - MaxLatency);
        if (Account.LastOffer == default)
            Account.LastOffer = Now;
        if (plan.offers.Count == 0 || User.totalBattles < plan.fromBattles || Now - Account.LastOffer < TimeSpan.FromDays(plan.everyDays))
            return;
        var next = plan.offers[Account.OffersMade++ % plan.offers.Count];
        Account.LastOffer = Now;
        (User.discountOffers ??= []).Add(new()
        {
            id = UniqueId.Generate(), startDate = Now, endDate = Now.AddDays(next.days), discounts = next.discounts, alerts = next.alerts,
        });
    }
}
