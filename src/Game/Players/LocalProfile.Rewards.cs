using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Garage;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Services.Ads;
using Duskroll.Shop;
using Duskroll.Tracking;

namespace Duskroll.Players;

// Applies rewards at once that the server has granted. Unknown items are skipped: the next profile contains them.
public sealed partial class LocalProfile
{
    private readonly List<AdsManager.PlacementState> _adsPlacementStates;

    public IEnumerable<PlacementData> AdsPlacements => Data.AdsPlacements;

    public AdsManager.PlacementState? GetAdsPlacementState(PlacementData data)
    {
        // Avoids LINQ, which would allocate on each frame of the home screen.
        foreach (var state in _adsPlacementStates)
        {
            if (state.Data == data)
                return state;
        }
        return null;
    }

    public AdsManager.PlacementState? GetAdsPlacementStateByUniqueId(UniqueId id) =>
        _adsPlacementStates.Find(state => state.Data.UniqueId == id);

    /// <summary>Adds the reward for a watched ad. The caller shows it.</summary>
    public void ApplyAdsRewards(PlacementData data)
    {
        if (GetAdsPlacementState(data)?.Data is not IRewards source)
            return;
        var (soft, hard) = (SoftCurrency, HardCurrency);
        // The window that played the video shows the reward.
        GainSilently(() => this.ApplyChanges(source.Rewards));
        ReportGain(Store.Currency.Soft, SoftCurrency - soft, SoftCurrency);
        ReportGain(Store.Currency.Hard, HardCurrency - hard, HardCurrency);

        static void ReportGain(Store.Currency currency, int gain, int total)
        {
            if (gain > 0)
                Analytics.CurrencyVariation(currency, "AdVideoReward", gain, total);
        }
    }

    /// <summary>Adds a reward bundle and shows the contents of its chests.</summary>
    public void ApplyAnnexReward(Email.Annex annex, ClanWarRewards? chestRewards = null, IChestRewardsPopup? chestRewardsPopUp = null)
    {
        var former = EquippedTank;
        this.Gain(annex);
        if (former != null && EquippedTank is { } tank && tank.Data != former.Data)
            App.GameEvents?.TankTookPlace(tank.Title, former.Title);
        if (chestRewards is { rewards.Count: > 0 } && chestRewardsPopUp != null)
        {
            chestRewardsPopUp.Setup(chestRewards, -1);
            chestRewardsPopUp.Append();
        }
        if (annex.extraCheckin > 0)
            App.NotifictionRefreshCheckin();
    }

    /// <summary>Sums up several bundles for display. Tanks, days and event counters are omitted.</summary>
    public static Email.Annex MergeAnnexReward(IEnumerable<Email.Annex> annexes)
    {
        var sum = new Email.Annex();
        foreach (var annex in annexes)
        {
            sum.softCurrency += annex.softCurrency;
            sum.hardCurrency += annex.hardCurrency;
            sum.energy += annex.energy;
            sum.techTreePoints += annex.techTreePoints;
            sum.localTechTreePoints += annex.localTechTreePoints;
            sum.score += annex.score;
            sum.vipPoints += annex.vipPoints;
            sum.luckyTicket += annex.luckyTicket;
            sum.militaryToken += annex.militaryToken;
            foreach (var (id, card) in annex.powerUpCards)
            {
                if (!sum.powerUpCards.TryAdd(id, CopyPowerUpAndAmmo(card)))
                    sum.powerUpCards[id].amount += card.amount;
            }
            foreach (var ammo in annex.ammos)
            {
                if (sum.ammos.Find(a => a.id == ammo.id) is { } same)
                    same.amount += ammo.amount;
                else
                    sum.ammos.Add(CopyPowerUpAndAmmo(ammo));
            }
            foreach (var token in annex.tokens)
            {
                if (sum.tokens.Find(t => t.id == token.id) is { } same)
                    same.amount += token.amount;
                else
                    sum.tokens.Add(new TokenReward { id = token.id, amount = token.amount });
            }
            sum.chests.AddRange(annex.chests);
            sum.unlimitedEnergies.AddRange(annex.unlimitedEnergies);
            sum.patterns.AddRange(annex.patterns);
            sum.decals.AddRange(annex.decals);
        }
        return sum;
    }

    public static Email.EmailPowerUpAndAmmo CopyPowerUpAndAmmo(Email.EmailPowerUpAndAmmo entry) =>
        new() { id = entry.id, amount = entry.amount };
}
