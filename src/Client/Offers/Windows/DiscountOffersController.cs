/*
 * Enqueues a sale window for the player's active discount offer. Showing the home screen, a server
 * sync and a change of the discounts all lead to Refresh, which checks the battles and the time
 * since the last announcement.
 */
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Services.Modules;
using Duskroll.Shop;
using Duskroll.Ui;

namespace Duskroll.Offers.Windows;

/// <summary>Announces the discounts that only this player has.</summary>
public sealed class DiscountOffersController : HomeController
{
    private LocalProfile? _profile;

    private static Config Settings => RemoteConfig.Get<Config>("DiscountOffers", Host.Current.Get<Config>());

    private static Dictionary<UniqueId, DateTime> Interstitials => Host.Current.Get<Shown>().Times;

    public override void OnGarageHomeShown()
    {
        // The home screen can appear many times. Removing the handler first keeps it subscribed
        // once, and does nothing the first time.
        App.ServerSyncDone -= Refresh;
        App.ServerSyncDone += Refresh;
        Refresh();
    }

    public void Refresh()
    {
        if (App.UserProfile is not { } profile)
            return;
        // Moves the subscription to the current profile, which may be another object than last
        // time, and avoids a second one on the same profile.
        _profile?.Discounts.Changed -= Refresh;
        _profile = profile;
        profile.Discounts.Changed += Refresh;
        if (profile.Discounts.ActiveOffer is { } offer && CanShowInterstitial(offer.UniqueId)
            && profile.Stats.Battles >= Settings.BattlesToShowInterstitials)
            ShowInterstitial(offer, profile);
    }

    /// <summary>False while the offer's last announcement is too recent.</summary>
    public static bool CanShowInterstitial(UniqueId id) =>
        !Interstitials.TryGetValue(id, out var last) || (App.ServerTime - last).TotalMinutes > Settings.MinutesIntervalToShowInterstitials;

    protected override void OnDestroyed()
    {
        App.ServerSyncDone -= Refresh;
        _profile?.Discounts.Changed -= Refresh;
    }

    private static void ShowInterstitial(Store.DiscountOffer offer, LocalProfile profile)
    {
        // The time is noted in the last callback and not here, so enqueuing alone doesn't start
        // the interval.
        if (Sale.OfOffer(offer, profile) is { } sale)
            App.ScreenManager?.EnqueueOffer<SaleWindow>(
                WindowPriority.High, window => window.SetUp(sale), () => offer.Active, $"{offer.UniqueId}",
                () => Interstitials[offer.UniqueId] = App.ServerTime);
    }

    public sealed class Config
    {
        public int BattlesToShowInterstitials { get; init; } = 10;

        /// <summary>
        /// More than this has to pass: after exactly 120 minutes the offer still waits.
        /// </summary>
        public int MinutesIntervalToShowInterstitials { get; init; } = 120;
    }

    /// <summary>Time of each offer's last announcement since the start of the game.</summary>
    private sealed class Shown
    {
        public Dictionary<UniqueId, DateTime> Times { get; } = [];
    }
}
