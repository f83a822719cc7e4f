using Duskroll.Career.Windows;
using Duskroll.Crates.Draw.Windows;
using Duskroll.Events;
using Duskroll.Events.Tower.Windows;
using Duskroll.Events.Windows;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Home;

/// <summary>Enqueues the windows that open by themselves on the home screen: news and free gifts once a day, and level rewards to collect.
/// Offers follow with a lower priority.</summary>
public sealed class StartPopups : Component
{
    private const string NoticeDay = "NoticeShowDay";
    private const string CommunityDay = "XsollaPurchasePopup_Shown";

    /// <summary>Highest player level at which the game's communities aren't shown yet.</summary>
    private const int MaxLevelWithoutCommunity = 2;

    /// <summary>Up to this level uncollected rewards are announced after each battle, above it once a run.</summary>
    private const int MaxLevelForReminders = 25;

    private const float Delay = 1;

    protected override void OnCreated() => Object.Add(new ProfileWatch(ShowStartPopup));

    private static void ShowStartPopup(LocalProfile profile)
    {
        if (App.ScreenManager is not { } menus || profile.Stats.Battles == 0)
            return;
        var shown = Host.Current.Get<Shown>();
        var knowsTheGame = profile.Stats.Battles > 1;
        if (knowsTheGame && App.ActivityData.IsNoticeAvailable)
            ShowOnceToday<NoticePopup>(menus, NoticeDay, WindowPriority.LevelRewardPack);
        if (LevelRewardController.IsAnyRewardAvalaible
            && (shown.Gifts < 0 || (shown.Gifts < profile.Stats.Battles && profile.PlayerLevel.Level <= MaxLevelForReminders)))
            Enqueue<LevelRewardPack>(menus, WindowPriority.LevelRewardPack, () => shown.Gifts = profile.Stats.Battles);
        if (!knowsTheGame)
            return;
        if (TowerButton.IsFreeToday(profile))
            ShowOnceToday<MineCleanWindow>(menus, "FreeTowerShowDay", WindowPriority.Medium1);
        // The league's results have the same place, and come once a week.
        if (LuckyDrawButton.IsFreeToday(profile) && !LeagueController.HasResults)
            ShowOnceToday<LuckyDrawPopUp>(menus, "FreeDrawShowDay", WindowPriority.Low2);
        if (!shown.Community && profile is { CanShowXsollaPurchase: true, PlayerLevel.Level: > MaxLevelWithoutCommunity }
            && new DayMark(CommunityDay) is { IsDue: true } day)
        {
            day.MarkDone();
            shown.Community = true;
            menus.EnqueueOffer<XsollaBannerPopup>(WindowPriority.XsollaPurchase);
        }
    }

    private static void ShowOnceToday<T>(ScreenManager menus, string key, WindowPriority priority) where T : Window, new()
    {
        var day = new DayMark(key);
        if (day.IsDue)
            Enqueue<T>(menus, priority, day.MarkDone);
    }

    /// <summary>Skipped while another window of the same priority waits. <paramref name="shown"/> only runs when the window has opened,
    /// since a battle may come first.</summary>
    private static void Enqueue<T>(ScreenManager menus, WindowPriority priority, Action shown) where T : Window, new()
    {
        if (menus.GetWindows().Keys.All(waiting => waiting.Priority != priority))
            menus.EnqueueWindow(menus.Take<T>(), priority, _ => shown(), Delay);
    }

    /// <summary>Popups that have been shown since the start of the game.</summary>
    private sealed class Shown : IPlayerState
    {
        public bool Community { get; set; }

        /// <summary>The player's number of battles at the last reminder of level rewards.</summary>
        public int Gifts { get; set; } = -1;
    }
}
