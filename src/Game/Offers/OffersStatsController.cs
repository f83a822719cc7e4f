using System.Diagnostics.CodeAnalysis;
using Duskroll.Data;
using Duskroll.Engine.Storage;
using Duskroll.Players;
using Duskroll.Services;
using Duskroll.Shop;

namespace Duskroll.Offers;

/// <summary>Tracks which limited offers the player has seen. After a week without any, an old one returns.</summary>
public sealed class OffersStatsController
{
    /// <summary>Time without an offer after which an old one returns.</summary>
    private static readonly TimeSpan _pause = TimeSpan.FromDays(7);

    /// <summary>The offers of the player's A/B test group.</summary>
    public IReadOnlyList<OfferStats> Offers
    {
        get
        {
            var groups = GameData.Current.OfferGroups;
            var wanted = ABTestManager.GetConfig<ABTestManager.OffersConfig>(ABTestManager.Test.Offers).PacksGroup;
            return groups.Count == 0 ? [] : groups[wanted >= 0 && wanted < groups.Count ? wanted : 0].Offer;
        }
    }

    /// <summary>Preference key for the end of a pack's offer; empty for packs without one.</summary>
    public string GetExpirationKey(PackItemData item) => Find(item)?.GetExpirationKey() ?? "";

    [Unused]
    public string GetSeenKey(PackItemData item) => Find(item)?.GetSeenKey() ?? "";

    public bool PackHasExpired(PackItemData item) => Find(item) is { } offer && offer.HasExpired();

    public bool PackCanBuy(PackItemData item) => Find(item) is { } offer && offer.CanBuy();

    /// <summary>True when the offer is available and hasn't been seen.</summary>
    public bool PackSeen(PackItemData item) => Find(item) is { } offer && offer.GetAvaibleAndNotSeen();

    public void SetSeen(PackItemData item) => Find(item)?.SetSeen(true);

    public bool PackPopUp(PackItemData item) => Find(item) is { } offer && offer.GetPopUp();

    public void SetPackPopUp(PackItemData item, bool seen) => Find(item)?.SetPopUp(seen);

    public void SetTimesShown(PackItemData item, int plus)
    {
        if (Find(item) is { } offer)
            offer.SetTimesShown(offer.GetTimesShown() + plus);
    }

    /// <summary>Returns true when there are available offers that the player hasn't seen.</summary>
    public bool CheckNewOffer([NotNullWhen(true)] out List<PackItemData.Item>? offers)
    {
        offers = App.UserProfile is not { } profile ? [] :
        [
            .. App.Packs.Where(
                pack => pack is { Category: PackItemData.PackCategory.Offers, IsValid: true, BaseStoreInfo.IapId: not null }
                    && pack.IsForPlayer && profile.IsRankUnlocked(pack))
                .Select(static pack => pack.CreatePackItem())
                .Where(pack => profile.IsPackUnlockedTournamentMedal(pack) && PackCanBuy(pack.Data) && !PackHasExpired(pack.Data)
                    && PackSeen(pack.Data)),
        ];
        if (offers.Count == 0)
            offers = null;
        return offers != null;
    }

    /// <summary>The last expired offer that the player could still buy, or null.</summary>
    [Unused]
    public PackItemData? GetLastExpiredPack() => FindLatest(Offers.Where(static offer => offer.HasExpired() && offer.CanBuy()))?.Pack;

    /// <summary>Restarts the offer that was shown least often, unless one is running or still to be shown.</summary>
    public void CheckShouldReshowOffer()
    {
        if (Offers.Any(static offer => offer.GetTimesShown() > 0 && offer.IsUnset))
            return;
        var candidates = Offers.Where(static offer => offer.CanBuy() && offer.IsUnlocked()).ToList();
        if (FindLatest(candidates) is not { } latest || latest.GetSpanSinceExpiration() <= _pause)
            return;
        var back = candidates.OrderBy(static offer => offer.GetTimesShown()).ThenBy(static offer => offer.ShowOrder).First();
        back.ResetKeys();
        Log.Info($"Offer {back.Pack.Name} restarted");
    }

    public List<PackItemData.Item> GetAllAvaiableOffer() =>
        [.. Offers.Where(static offer => !offer.HasExpired() && offer.CanBuy() && offer.IsUnlocked())
            .Select(static offer => offer.Pack.CreatePackItem())];

    /// <summary>The offer that ended last or is running, or null when none has started.</summary>
    private static OfferStats? FindLatest(IEnumerable<OfferStats> offers) =>
        offers.Where(static offer => offer.GetSpanSinceExpiration() < TimeSpan.MaxValue)
            .MinBy(static offer => offer.GetSpanSinceExpiration());

    private OfferStats? Find(PackItemData item) => Offers.FirstOrDefault(offer => offer.Pack.UniqueId == item.UniqueId);

    /// <summary>A group of offers for an A/B test.</summary>
    [RecordFolder("offers")]
    public sealed class OfferGroup : DataRecord
    {
        private List<OfferStats> _offer = [];

        public List<OfferStats> Offer => _offer;
    }

    /// <summary>State of an offer on this device.</summary>
    public sealed class OfferStats
    {
        private PackItemData? _packItemData;
        private int _showOrder;

        public OfferStats()
        {
        }

        public OfferStats(PackItemData pack, int showOrder) => (_packItemData, _showOrder) = (pack, showOrder);

        public PackItemData Pack => _packItemData!;

        /// <summary>Tie-breaker between offers that were shown equally often; the lowest returns first.</summary>
        public int ShowOrder => _showOrder;

        /// <summary>True when the offer hasn't started; it starts when it is shown.</summary>
        public bool IsUnset => Pack.GetExpiration() == null;

        private static Preferences Kept => Host.Current.Get<Preferences>();

        public string GetExpirationKey() => Pack.GetExpirationKey();

        public string GetSeenKey() => KeyOf("Seen");

        public string GetPopUpKey() => KeyOf("PopUp");

        public string GetTimesShownKey() => KeyOf("Shown");

        public bool HasExpired() => Pack.GetExpiration() < App.ServerTime;

        public bool CanBuy() => App.Store.CanBuy(Pack.CreatePackItem(), Store.Currency.Iap) == Store.OrderError.None;

        public bool IsUnlocked() =>
            App.UserProfile is { } profile && Pack.IsForPlayer && profile.IsRankUnlocked(Pack)
                && profile.IsPackUnlockedTournamentMedal(Pack.CreatePackItem());

        public int GetTimesShown() => Kept.GetInt(GetTimesShownKey());

        public void SetTimesShown(int times) => Kept.Set(GetTimesShownKey(), times);

        public bool GetAvaibleAndNotSeen() => Kept.GetInt(GetSeenKey()) != 1;

        public void SetSeen(bool seen) => Kept.Set(GetSeenKey(), seen ? 1 : 0);

        public bool GetPopUp() => Kept.GetInt(GetPopUpKey()) == 1;

        public void SetPopUp(bool seen) => Kept.Set(GetPopUpKey(), seen ? 1 : 0);

        /// <summary>Negative while the offer runs; <see cref="TimeSpan.MaxValue"/> before it starts.</summary>
        public TimeSpan GetSpanSinceExpiration() => Pack.GetSpanSinceExpiration();

        /// <summary>Resets the offer as if it had never been seen, except for the number of times shown.</summary>
        public void ResetKeys()
        {
            Pack.ResetOffer();
            SetSeen(false);
            SetPopUp(false);
        }

        private string KeyOf(string name) => $"{App.UserProfile!.PublicId}{Pack.UniqueId}{name}";
    }
}
