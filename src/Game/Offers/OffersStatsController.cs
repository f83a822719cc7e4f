using System.Diagnostics.CodeAnalysis;
using Duskroll.Data;
using Duskroll.Engine.Storage;
using Duskroll.Players;
using Duskroll.Services;
using Duskroll.Shop;

namespace Duskroll.Offers;

/// <summary>Knows what the player has seen of the store's timed offers. When none has run for a week, an old one comes back.</summary>
public sealed class OffersStatsController
{
    /// <summary>After so long without an offer one comes back.</summary>
    private static readonly TimeSpan _pause = TimeSpan.FromDays(7);

    /// <summary>The list that holds for this player.</summary>
    public IReadOnlyList<OfferStats> Offers
    {
        get
        {
            var groups = GameData.Current.OfferGroups;
            var wanted = ABTestManager.GetConfig<ABTestManager.OffersConfig>(ABTestManager.Test.Offers).PacksGroup;
            return groups.Count == 0 ? [] : groups[wanted >= 0 && wanted < groups.Count ? wanted : 0].Offer;
        }
    }

    /// <summary>Where the end of a pack's offer is kept; empty for one that is not among the offers, like the next.</summary>
    public string GetExpirationKey(PackItemData item) => Find(item)?.GetExpirationKey() ?? "";

    [Unused]
    public string GetSeenKey(PackItemData item) => Find(item)?.GetSeenKey() ?? "";

    public bool PackHasExpired(PackItemData item) => Find(item) is { } offer && offer.HasExpired();

    public bool PackCanBuy(PackItemData item) => Find(item) is { } offer && offer.CanBuy();

    /// <summary>Whether it is still to be seen.</summary>
    public bool PackSeen(PackItemData item) => Find(item) is { } offer && offer.GetAvaibleAndNotSeen();

    /// <summary>The player has looked at it.</summary>
    public void SetSeen(PackItemData item) => Find(item)?.SetSeen(true);

    public bool PackPopUp(PackItemData item) => Find(item) is { } offer && offer.GetPopUp();

    public void SetPackPopUp(PackItemData item, bool seen) => Find(item)?.SetPopUp(seen);

    public void SetTimesShown(PackItemData item, int plus)
    {
        if (Find(item) is { } offer)
            offer.SetTimesShown(offer.GetTimesShown() + plus);
    }

    /// <summary>Whether there are offers that the player could buy and hasn't looked at, and which.</summary>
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

    /// <summary>The offer that the player has just missed, and could still buy.</summary>
    [Unused]
    public PackItemData? GetLastExpiredPack() => FindLatest(Offers.Where(static offer => offer.HasExpired() && offer.CanBuy()))?.Pack;

    /// <summary>Has the offer that was shown least begin anew, unless one runs or still waits to be shown.</summary>
    public void CheckShouldReshowOffer()
    {
        if (Offers.Any(static offer => offer.GetTimesShown() > 0 && offer.IsUnset))
            return;
        var candidates = Offers.Where(static offer => offer.CanBuy() && offer.IsUnlocked()).ToList();
        if (FindLatest(candidates) is not { } latest || latest.GetSpanSinceExpiration() <= _pause)
            return;
        var back = candidates.OrderBy(static offer => offer.GetTimesShown()).ThenBy(static offer => offer.ShowOrder).First();
        back.ResetKeys();
        Log.Info($"{back.Pack.Name} is on offer again");
    }

    public List<PackItemData.Item> GetAllAvaiableOffer() =>
        [.. Offers.Where(static offer => !offer.HasExpired() && offer.CanBuy() && offer.IsUnlocked())
            .Select(static offer => offer.Pack.CreatePackItem())];

    /// <summary>The one that ended last, or runs now; none when none has a time.</summary>
    private static OfferStats? FindLatest(IEnumerable<OfferStats> offers) =>
        offers.Where(static offer => offer.GetSpanSinceExpiration() < TimeSpan.MaxValue)
            .MinBy(static offer => offer.GetSpanSinceExpiration());

    private OfferStats? Find(PackItemData item) => Offers.FirstOrDefault(offer => offer.Pack.UniqueId == item.UniqueId);

    /// <summary>Some of the offers; the server says which group a player gets.</summary>
    [RecordFolder("offers")]
    public sealed class OfferGroup : DataRecord
    {
        private List<OfferStats> _offer = [];

        public List<OfferStats> Offer => _offer;
    }

    /// <summary>One pack, and what this device keeps about it for the player.</summary>
    public sealed class OfferStats
    {
        private PackItemData? _packItemData;
        private int _showOrder;

        public OfferStats()
        {
        }

        public OfferStats(PackItemData pack, int showOrder) => (_packItemData, _showOrder) = (pack, showOrder);

        public PackItemData Pack => _packItemData!;

        /// <summary>Of two that were shown equally often the lower one comes back.</summary>
        public int ShowOrder => _showOrder;

        /// <summary>It has no time yet: that begins when it is shown.</summary>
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

        public void SetTimesShown(int times) => Keep(GetTimesShownKey(), times);

        public bool GetAvaibleAndNotSeen() => Kept.GetInt(GetSeenKey()) != 1;

        public void SetSeen(bool seen) => Keep(GetSeenKey(), seen ? 1 : 0);

        public bool GetPopUp() => Kept.GetInt(GetPopUpKey()) == 1;

        public void SetPopUp(bool seen) => Keep(GetPopUpKey(), seen ? 1 : 0);

        /// <summary>Negative while it runs; the largest there is without a time.</summary>
        public TimeSpan GetSpanSinceExpiration() => Pack.GetSpanSinceExpiration();

        /// <summary>It can run again, as if it was never seen. How often it was shown stays.</summary>
        public void ResetKeys()
        {
            Pack.ResetOffer();
            SetSeen(false);
            SetPopUp(false);
        }

        private static void Keep(string key, int value)
        {
            Kept.Set(key, value);
            Kept.Save();
        }

        private string KeyOf(string name) => $"{App.UserProfile!.PublicId}{Pack.UniqueId}{name}";
    }
}
