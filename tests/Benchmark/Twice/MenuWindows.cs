/*
 * Pairs names with actions that open what the home screen leads to, so that a caller can go
 * through them in list order. Some press a home button found in the current host's scenes, some
 * call a window's own static method, and others go through the screen manager. The game must
 * already be running when an action is invoked. An action reports nothing back, not even that
 * there was nothing to open, and leaving a window again is up to the caller.
 */
using Duskroll.Battle.Entry.Windows;
using Duskroll.Career.Windows;
using Duskroll.Crates.Draw.Windows;
using Duskroll.Crates.Shops.Windows;
using Duskroll.Crates.Windows;
using Duskroll.Events.Tower.Windows;
using Duskroll.Events.Windows;
using Duskroll.Garage.Windows;
using Duskroll.Home;
using Duskroll.Offers.Windows;
using Duskroll.Players;
using Duskroll.Players.Windows;
using Duskroll.Shop.Windows;
using Duskroll.Social.Chat;
using Duskroll.Social.Chat.Windows;
using Duskroll.Social.Legions.Windows;
using Duskroll.Social.Mail.Windows;
using Duskroll.Social.Windows;
using Duskroll.Ui;
using static Duskroll.Shop.PackItemData;

namespace Duskroll.Benchmark.Twice;

/// <summary>The windows that a player can open from the home screen.</summary>
internal static class MenuWindows
{
    /// <summary>
    /// Read anew at each use, so an action works on the screen manager of the moment and not on one
    /// from when the list was built.
    /// </summary>
    private static ScreenManager Menus => App.ScreenManager!;

    /// <summary>
    /// Built once, but the delegates touch the game only when invoked, so the names can be read
    /// before it has started. "offers" and "events" do nothing if their button or its handler is
    /// absent.
    /// </summary>
    public static IReadOnlyList<(string Name, Action Open)> All { get; } =
    [
        ("offers", static () => Host.Current.Scenes.Find<OffersButton>()?.Clicked?.Invoke()),
        ("events", static () => Host.Current.Scenes.Find<EventsButton>()?.Clicked?.Invoke()),
        ("news", static () => ActivityPopUp.Open()),
        ("gold", static () => StoreWindow.Open(PackCategory.HardCurrency)),
        ("silver", static () => StoreWindow.Open(PackCategory.SoftCurrency)),
        ("crates", static () => StoreWindow.Open(PackCategory.ChestPack)),
        ("shells", static () => StoreWindow.Open(PackCategory.Ammo)),
        ("VIP time", static () => StoreWindow.Open(PackCategory.Subscription)),
        ("cards", StoreWindow.OpenCards),
        ("coupons", static () => Menus.AppendWindow(Menus.ActiveCouponsWindow)),
        ("missions", static () => Menus.ShowScreen(Menus.Take<MissionsWindow>().Screen)),
        ("season missions", MissionsWindow.OpenSeason),
        ("season shop", IntegralShopWindow.Open),
        ("service order", MilitaryOrderWindow.Open),
        ("season order", MilitaryOrderWindow.ShowIntegralMilitaryView),
        ("check-in", SevenDayCheckIn.Open),
        ("draw", LuckyDrawPopUp.Open),
        ("tower", MineCleanWindow.Open),
        ("crate of battles", BattlePackWindow.Open),
        ("savings", PiggyBankWindow.Open),
        ("crate", OpenCrate),
        ("ranks", RankListWindow.Open),
        ("level rewards", LevelRewardPack.Open),
        ("VIP levels", VipLevelInfoWindow.Open),
        ("letters", static () => MailPopUp.Open()),
        ("profile", static () => LocalUserProfileWindow.Open()),
        ("legion", static () => LocalUserProfileWindow.Open(LocalUserProfileWindow.LocalUserProfileWindows.Legion)),
        ("war", ClanWarResultsPopUp.Open),
        ("leaderboards", static () => LeaderboardsWindow.Open()),
        ("legions", static () => LeaderboardsWindow.Open(LeaderboardsWindow.LeaderboardTabs.BestLegions)),
        ("tanks", OpenTanks),
        ("upgrades", static () => Menus.OpenUpgrades()),
        ("paint", static () => Menus.OpenCustoms()),
        ("loadout", static () => Menus.OpenLoadout()),
        ("tech tree", static () => Menus.OpenTechTree()),
        ("modes", static () => Menus.OpenLevelSelect()),
        ("tournaments", static () => Menus.OpenTournaments()),
        ("squad", static () => Menus.OpenSquad()),
        ("chat", static () => ChatWindow.Open(ChatState.Type.GLOBAL)),
        ("legion's chat", static () => ChatWindow.Open(ChatState.Type.CLAN)),
        ("squads", static () => ChatWindow.Open(ChatState.Type.FRIENDLY_BATTLE)),
        ("options", static () => Menus.OpenOptions()),
    ];

    /// <summary>
    /// Opens the first occupied slot and does nothing if all are empty. With slots [null, A, B],
    /// the list of indices is [1, 2] and slot 1 is opened.
    /// </summary>
    private static void OpenCrate()
    {
        var slots = App.UserProfile!.ChestSlots!;
        // Keeps positions instead of crates, since the pop-up is opened by slot number.
        var full = Enumerable.Range(0, slots.Count).Where(slot => slots[slot] != null).ToList();
        if (full.Count > 0)
            ChestOpeningPopUp.Open(full[0]);
    }

    /// <summary>Selects the equipped tank, since the window remembers the last one.</summary>
    private static void OpenTanks()
    {
        Menus.OpenTanks();
        // Comes after the opening, so that it replaces the selection which the window remembered.
        Menus.TankList.SetUp(null);
    }
}
