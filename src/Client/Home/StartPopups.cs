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
        if (LevelRewardController.IsAnyRewardAvalaible
            && (shown.Gifts < 0 || (shown.Gifts < profile.Stats.Battles && profile.PlayerLevel.Level <= LastLevelToRemind)))
        {
            shown.Gifts = profile.Stats.Battles;
            menus.EnqueueWindow(menus.Take<LevelRewardPack>(), WindowPriority.LevelRewardPack, delay: Delay);
        }
        if (profile.Stats.Battles < 2)
            return;
        if (App.ActivityData.IsNoticeAvailable && IsFirstToday(NoticeDay))
            menus.EnqueueWindow(menus.Take<NoticePopup>(), WindowPriority.LevelRewardPack, delay: Delay);
        if (TowerButton.IsFreeToday(profile) && IsFirstToday("FreeTowerShowDay"))
            menus.EnqueueWindow(menus.Take<MineCleanWindow>(), WindowPriority.Medium1, delay: Delay);
        if (LuckyDrawButton.IsFreeToday(profile) && IsFirstToday("FreeDrawShowDay"))
            menus.EnqueueWindow(menus.Take<LuckyDrawPopUp>(), WindowPriority.Low2, delay: Delay);
        if (!shown.Community && profile is { CanShowXsollaPurchase: true, PlayerLevel.Level: > LastLevelAlone }
            && IsFirstToday(CommunityDay))
        {
            shown.Community = true;
            menus.EnqueueOffer<XsollaBannerPopup>(WindowPriority.XsollaPurchase);
        }
    }

    /// <summary>Asking takes the day.</summary>
    private static bool IsFirstToday(string key)
    {
        var day = new DayMark(key);
        var isDue = day.IsDue;
        if (isDue)
            day.Take();
        return isDue;
    }

    /// <summary>What this run of the game has shown already.</summary>
    private sealed class Shown
    {
        public bool Community { get; set; }

        /// <summary>The player's battles when he was last told of gifts.</summary>
        public int Gifts { get; set; } = -1;
    }
}
