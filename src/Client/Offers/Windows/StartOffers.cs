/*
 * Queues announcement windows for whatever is on offer to the current profile. Offer goes through
 * the table of sales, then the season packs, the first purchase and last the store's limited-time
 * offer. The keys in Shown prevent repeats, since Offer can run many times. A queued window may
 * appear much later, so most calls also pass a condition that looks at the current state again.
 */
using Duskroll.Battle.Net;
using Duskroll.Crates.Draw.Windows;
using Duskroll.Events;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Ui;
using static Duskroll.Shop.PackItemData;

namespace Duskroll.Offers.Windows;

/// <summary>Opens windows for current offers on the home screen, each once per start of the game. The offer for the first payment also
/// follows battles without a crate. The menus show one window after each battle.</summary>
public sealed class StartOffers : HomeController
{
    /// <summary>Some of the offers are announced after more battles than this.</summary>
    private const int FirstBattles = 4;

    /// <summary>
    /// Each entry joins a condition to the function that builds its sale, which may return null.
    /// The index of an entry forms its key in Shown and its name in the queue, so it must not
    /// change while the game runs.
    /// </summary>
    private static readonly Entry[] _entries =
    [
        new(WindowPriority.DiscountActivity, 0, static _ => App.ActivityData.IsMultiPacksActivityAvailable, static _ => SaleOfSet.Make()),
        new(
            WindowPriority.DiscountActivity, 0,
            static profile => StoreNews.HasSale(PackCategory.HardCurrency, profile),
            static _ => Sale.OfPacks(PackCategory.HardCurrency)),
        new(
            WindowPriority.ChestDiscountActivity, 0,
            static profile => StoreNews.HasSale(PackCategory.ChestPack, profile),
            static _ => Sale.OfPacks(PackCategory.ChestPack)),
        new(
            WindowPriority.AmmoDiscountActivity, 0,
            static profile => StoreNews.HasSale(PackCategory.Ammo, profile),
            static _ => Sale.OfPacks(PackCategory.Ammo)),
        new(
            WindowPriority.UpgradeDiscountActivity, 0,
            static profile => App.ActivityData.IsHasteReducedFor(profile),
            static _ => Sale.OfParts(isForSilver: false)),
        new(
            WindowPriority.UpgradeSofyDiscountActivity, 0,
            static _ => App.ActivityData.IsUpgradeSoftDiscountActivity(-1),
            static _ => Sale.OfParts(isForSilver: true)),
        new(WindowPriority.High, FirstBattles, static _ => App.ActivityData.IsTankDiscountActivity(""), Sale.OfTanks),
        new(
            WindowPriority.High1, FirstBattles,
            static profile => App.ActivityData.IsCustomItemDiscountActivity("") && profile.UnlockedCustoms,
            Sale.OfCustoms),
        new(WindowPriority.High1, FirstBattles, static _ => App.ActivityData.IsLuckdrawSaleActivity, static _ => DrawSale.Make()),
        new(WindowPriority.High1, FirstBattles, static _ => FindDouble() != null, static _ => Sale.OfDouble(FindDouble()!.Value)),
    ];

    protected override void OnCreated() => Object.Add(new ProfileWatch(Offer));

    private static void Offer(LocalProfile profile)
    {
        // Nothing is announced before the first battle, which is why a threshold of 0 in the table
        // means "after at least one battle".
        if (App.ScreenManager is not { } menus || profile.Stats.Battles == 0)
            return;
        // The set belongs to the host and not to this controller, so a new controller doesn't
        // announce everything again.
        var shown = Host.Current.Get<Shown>().Entries;
        for (var i = 0; i < _entries.Length; i++)
        {
            var entry = _entries[i];
            // Add comes last because it uses up the key: a sale that isn't on yet, or for which
            // the player has too few battles, can still be announced later. The comparison is
            // strict, so a threshold of 4 needs a fifth battle. The queued condition also requires
            // Find to give a sale, as SetUp can't work with null.
            if (profile.Stats.Battles > entry.Battles && entry.IsOn(profile) && shown.Add($"sale {i}"))
                menus.EnqueueOffer<SaleWindow>(
                    entry.Priority,
                    window => window.SetUp(entry.Find(App.UserProfile!)!),
                    () => entry.IsOn(App.UserProfile!) && entry.Find(App.UserProfile!) != null,
                    $"{i}");
        }
        // Packs are keyed by name, so several can be queued in one pass. Each is looked up again
        // among the offered ones before its window appears.
        foreach (var pack in SeasonPacks.FindOffered(profile))
        {
            if (shown.Add(pack.Name))
                menus.EnqueueOffer<OfferWindow>(
                    pack.Name == SeasonPacks.Technology ? WindowPriority.High1 : WindowPriority.High,
                    window => window.Present(pack),
                    () => SeasonPacks.FindOffered(App.UserProfile!).Contains(pack),
                    pack.Name);
        }
        // Read into a local because the flag is cleared below, while the name of the window still
        // depends on it.
        var isConsolation = App.CanShowFirstWithBattleResult;
        // The key is added even for a consolation, which may then repeat a window that was
        // announced before. Clearing the flag limits that to one repeat each time the flag is set.
        if (FirstIapRewardsWindow.CanShow(profile) && (shown.Add("first purchase") || isConsolation))
        {
            App.CanShowFirstWithBattleResult = false;
            menus.EnqueueOffer<FirstIapRewardsWindow>(
                WindowPriority.High, isStillOn: static () => FirstIapRewardsWindow.CanShow(App.UserProfile!),
                what: isConsolation ? "Again" : "");
        }
        // The key is added only after an offer was found, so a search without result is repeated
        // on the next call.
        if (profile.Stats.Battles > 1 && !shown.Contains("offer") && OfferOfStore(menus))
            shown.Add("offer");
    }

    /// <summary>Returns the active event that doubles gold, silver, crates or shells, in this order.</summary>
    private static DoubleActivityType? FindDouble() =>
        Enum.GetValues<DoubleActivityType>().Where(App.Store.IsDoubled).Select(static kind => (DoubleActivityType?)kind).FirstOrDefault();

    /// <summary>Enqueues a new limited-time offer of the store, that for the lowest rank. Returns false when there is none.</summary>
    private static bool OfferOfStore(ScreenManager menus)
    {
        var stats = App.OffersStats;
        stats.CheckShouldReshowOffer();
        if (!stats.CheckNewOffer(out var offers))
            return false;
        // An offer without a rank counts as 0 and so precedes those that need a positive score.
        // First throws on an empty list, so this relies on CheckNewOffer returning true only with
        // at least one offer.
        var pack = offers.OrderBy(static offer => offer.UnlockedRank?.ScoreNeeded ?? 0).First().Data;
        // A pack that was shown before isn't queued, but the method still returns true, and the
        // store isn't asked again until the next start.
        if (!stats.PackPopUp(pack))
            menus.EnqueueOffer<OfferWindow>(
                WindowPriority.Medium, window => window.Present(pack), () => !pack.HasExpired(), pack.Name, MarkShown);
        return true;

        // Passed to the queue as a callback. It marks all the offers found together, not just the
        // announced one, so the others don't each get a window of their own.
        void MarkShown()
        {
            foreach (var offer in offers)
            {
                stats.SetPackPopUp(offer.Data, true);
                stats.SetTimesShown(offer.Data, 1);
            }
        }
    }

    /// <summary>A discount or bonus. It is announced after more than <paramref name="Battles"/> battles.</summary>
    private sealed record Entry(WindowPriority Priority, int Battles, Predicate<LocalProfile> IsOn, Func<LocalProfile, Sale?> Find);

    /// <summary>Offers that have been announced since the start of the game.</summary>
    private sealed class Shown : IPlayerState
    {
        /// <summary>
        /// Holds "sale 0" and so on, the names of season packs, "first purchase" and "offer". They
        /// share one set, so a new key must differ from all of these.
        /// </summary>
        public HashSet<string> Entries { get; } = [];
    }
}
