using System.Globalization;
using Duskroll.Engine.Storage;
using Duskroll.Events;
using Duskroll.Events.Windows;
using Duskroll.Offers;
using Duskroll.Offers.Windows;
using Duskroll.Players;
using Duskroll.Shop.Windows;
using Duskroll.Ui;

namespace Duskroll.Home;

/// What comes up by itself when the player is back at home: news once a day, an offer once in a run of the game, and gifts of
/// levels that wait for him. The menus' queue shows one after the other.
public sealed class StartPopups : Component
{
    private const string NoticeDay = "NoticeShowDay";
    private const string CommunityDay = "XsollaPurchasePopup_Shown";

    /// Up to here the game itself is enough to look at.
    private const int LastLevelAlone = 2;

    /// Whoever learns the game hears of his gifts after each battle, the others once in a run.
    private const int LastLevelToRemind = 25;

    private const float Delay = 1;

    private static Preferences Kept => Host.Current.Get<Preferences>();

    protected override void OnCreated() => Object.Add(new ProfileWatch(ShowStartPopup));

    private static void ShowStartPopup(LocalProfile profile)
    {
        if (App.ScreenManager is not { } menus || profile.Stats.Battles == 0)
            return;
        var shown = Host.Current.Get<Shown>();
        if (LevelRewardController.IsAnyRewardAvalaible && (shown.Gifts < 0 || (shown.Gifts < profile.Stats.Battles && profile.PlayerLevel.Level <= LastLevelToRemind)))
        {
            shown.Gifts = profile.Stats.Battles;
            menus.EnqueueWindow(menus.Take<LevelRewardPack>(), WindowPriority.LevelRewardPack, delay: Delay);
        }
        if (profile.Stats.Battles < 2)
            return;
        if (!shown.Offer)
            shown.Offer = ShowNewOffer(menus);
        if (!shown.Set && App.ActivityData.multiPacksActivity.IsAvailable)
        {
            shown.Set = true;
            menus.EnqueueOffer<MultiPacksActivityPopup>(WindowPriority.DiscountActivity, isStillOn: static () => App.ActivityData.multiPacksActivity.IsAvailable);
        }
        if (App.ActivityData.IsNoticeAvailable && IsFirstToday(NoticeDay))
            menus.EnqueueWindow(menus.Take<NoticePopup>(), WindowPriority.LevelRewardPack, delay: Delay);
        if (!shown.Community && profile is { CanShowXsollaPurchase: true, PlayerLevel.Level: > LastLevelAlone } && IsFirstToday(CommunityDay))
        {
            shown.Community = true;
            menus.EnqueueOffer<XsollaBannerPopup>(WindowPriority.XsollaPurchase);
        }
    }

    /// By the device's calendar. Asking takes the day.
    private static bool IsFirstToday(string key)
    {
        var today = Host.Current.Clock.LocalNow.ToString("d", CultureInfo.InvariantCulture);
        if (Kept.GetText(key) == today)
            return false;
        Kept.Set(key, today);
        Kept.Save();
        return true;
    }

    /// Each comes up by itself once. Whether there was one at all.
    private static bool ShowNewOffer(ScreenManager menus)
    {
        var stats = App.OffersStats;
        stats.CheckShouldReshowOffer();
        if (!stats.CheckNewOffer(out var offers))
            return false;
        var pack = offers.OrderBy(static offer => offer.UnlockedRank?.ScoreNeeded ?? 0).First().Data;
        if (stats.PackPopUp(pack))
            return true;
        menus.EnqueueOffer<OfferWindow>(WindowPriority.Medium, Present, () => !pack.HasExpired(), pack.Name);
        return true;

        void Present(OfferWindow window)
        {
            window.SetUp(pack);
            OfferWindow.TellShown(pack);
            foreach (var offer in offers)
            {
                stats.SetPackPopUp(offer.Data, true);
                stats.SetTimesShown(offer.Data, 1);
            }
        }
    }

    /// What this run of the game has shown already.
    private sealed class Shown
    {
        public bool Offer { get; set; }

        public bool Set { get; set; }

        public bool Community { get; set; }

        /// The player's battles when he was last told of gifts.
        public int Gifts { get; set; } = -1;
    }
}
