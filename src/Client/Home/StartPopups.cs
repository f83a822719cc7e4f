using Duskroll.Career.Windows;
using Duskroll.Core.Clocks;
using Duskroll.Crates.Draw.Windows;
using Duskroll.Events;
using Duskroll.Events.Tower.Windows;
using Duskroll.Events.Windows;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Home;

/// <summary>What comes up by itself when the player is back at home: news and what is free today, once a day, and gifts of levels that wait
/// for him. The menus' queue shows one after the other, and offers after that.</summary>
public sealed class StartPopups : Component
{
    private const string NoticeDay = "NoticeShowDay";
    private const string CommunityDay = "XsollaPurchasePopup_Shown";

    /// <summary>Up to here the game itself is enough to look at.</summary>
    private const int LastLevelAlone = 2;

    /// <summary>Whoever learns the game hears of his gifts after each battle, the others once in a run.</summary>
    private const int LastLevelToRemind = 25;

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
            && (shown.Gifts < 0 || (shown.Gifts < profile.Stats.Battles && profile.PlayerLevel.Level <= LastLevelToRemind)))
            Enqueue<LevelRewardPack>(menus, WindowPriority.LevelRewardPack, () => shown.Gifts = profile.Stats.Battles);
        if (!knowsTheGame)
            return;
        if (TowerButton.IsFreeToday(profile))
            ShowOnceToday<MineCleanWindow>(menus, "FreeTowerShowDay", WindowPriority.Medium1);
        if (LuckyDrawButton.IsFreeToday(profile))
            ShowOnceToday<LuckyDrawPopUp>(menus, "FreeDrawShowDay", WindowPriority.Low2);
        if (!shown.Community && profile is { CanShowXsollaPurchase: true, PlayerLevel.Level: > LastLevelAlone }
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

    /// <summary>Where something else waits in its place, its turn comes after that. What a battle came before is still to be
    /// shown.</summary>
    private static void Enqueue<T>(ScreenManager menus, WindowPriority priority, Action shown) where T : Window, new()
    {
        if (menus.GetWindows().Keys.All(waiting => waiting.Priority != priority))
            menus.EnqueueWindow(menus.Take<T>(), priority, _ => shown(), Delay);
    }

    /// <summary>What this run of the game has shown already.</summary>
    private sealed class Shown
    {
        public bool Community { get; set; }

        /// <summary>The player's battles when he was last told of gifts.</summary>
        public int Gifts { get; set; } = -1;
    }
}
