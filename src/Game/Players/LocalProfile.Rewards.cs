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

    /// <summary>Sums up several bundles.</summary>
    public static Email.Annex SumUp(IEnumerable<Email.Annex> bundles)
    {
        var sum = new Email.Annex();
        foreach (var bundle in bundles)
            sum.Add(bundle);
        return sum;
    }

    /// <summary>Sums up several bundles without their tanks and days of VIP.</summary>
    [Unused]
    public static Email.Annex MergeAnnexReward(IEnumerable<Email.Annex> annexes)
    {
        var sum = SumUp(annexes);
        (sum.duroz, sum.tankParts, sum.vipDays) = ([], [], 0);
        return sum;
    }

    public static Email.EmailPowerUpAndAmmo CopyPowerUpAndAmmo(Email.EmailPowerUpAndAmmo entry) =>
        new() { id = entry.id, amount = entry.amount };
}
