using Duskroll.Career;
using Duskroll.Core;
using Duskroll.Events;
using Duskroll.Offers;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.LocalServer.Accounts;

// What he is offered, and given, as the one he is.
public sealed partial class Player
{
    /// <summary>After so many days he counts as somebody who comes back.</summary>
    private const int DaysAway = 7;

    /// <summary>What came with his first payment. Whoever has the tank gets something else in its place; his tanks hold more fuel from now
    /// on.</summary>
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

    /// <summary>The gifts of the levels that he has reached. Who has the tank already gets its price.</summary>
    public IEnumerable<(string Key, Email.Annex Gift)> OpenLevelGifts =>
        (server.Configuration.Values.activity?.newPlayerScoreActivity?.contents ?? [])
            .Where(gift => !Account.ClaimedLevels.Contains(gift.target!) && Level.Level >= AmountOf(gift.target))
            .Select(gift => (gift.target!, (gift.rewards ?? new()).ForWhoHas(Owns, Data.Tanks)));

    /// <summary>The set of packs that is sold one by one, if he has bought each of them.</summary>
    public Metagame.MultiPacksActivity? FullSet =>
        server.Configuration.Values.activity?.multiPacksActivity is { enable: true, rewards: not null, packs: { Count: > 0 } packs } set
            && packs.TrueForAll(pack => HasAllOf(Data.Packs.Get(pack))) ? set : null;

    /// <summary>The reward for a full set, once. If he got its tank elsewhere in the meantime, it comes as its price.</summary>
    public IEnumerable<(string Key, Email.Annex Gift)> OpenSets =>
        FullSet is { } set && !Account.ClaimedSets.Contains(set.id) ? [($"{set.id}", set.rewards!.ForWhoHas(Owns, Data.Tanks))] : [];

    /// <summary>Told before his last visit is forgotten. The game counts from that one's beginning, which may have been a day before its
    /// end.</summary>
    public void NoteReturn()
    {
        if (Account.LastSeen != default && (Now - Account.LastSeen).TotalDays > DaysAway - 1)
            Account.CameBack = Now;
    }

    /// <summary>A gift for coming back is only for who was away.</summary>
    private void CheckOccasion(PackItemData pack)
    {
        if (pack is { ConditionType: ConditionType.Comeback, BaseStoreInfo.FreeIap: true }
            && Now - Account.CameBack > pack.ExpirationTime + LongestDelay)
            throw new Refusal("He wasn't away");
    }

    /// <summary>Something gets cheaper for him alone, for a few days.</summary>
    private void TurnDiscountOffers()
    {
        var plan = PersonalOffers.Content;
        User.discountOffers?.RemoveAll(offer => offer.endDate <= Now - LongestDelay);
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
