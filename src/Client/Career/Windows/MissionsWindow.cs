using System.Collections;
using Duskroll.Battle.Entry.Windows;
using Duskroll.Battle.View;
using Duskroll.Crates.Windows;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage.Windows;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Ui;

namespace Duskroll.Career.Windows;

/// <summary>Daily and seasonal missions, and the legion's weekly mission. Completed ones come first.</summary>
public sealed partial class MissionsWindow : ProfileWindow
{
    private bool _showsContributions;

    /// <summary>Whether the free room below the missions is used.</summary>
    private bool _hasNext;

    /// <summary>Day of the missions that the window last showed.</summary>
    private DateTime? _day;

    /// <summary>Its own screen, which replaces the current one.</summary>
    public override UIScreen Screen => field ??= new SceneObject("Missions").Add(new UIScreen { Windows = { this } });

    /// <summary>Queues the window when it has news that the player can do or collect, and returns false otherwise.</summary>
    public static bool AutoShow()
    {
        if (App.ScreenManager is not { } menus || MissionsManager.Instance is not { HasNewMissionData: true } manager
            || !MissionsManager.DailyMissionEnabled || !MissionsManager.AutoShowDailyMissions || !manager.HasSomethingToDo())
            return false;
        var window = menus.Take<MissionsWindow>();
        menus.MissionScreen = window.Screen;
        if (window.ActiveInScene)
            manager.HasNewMissionData = false;
        else
            menus.EnqueueWindow(window, WindowPriority.Low);
        return true;
    }

    /// <summary>Opens the missions that pay in season coins.</summary>
    public static void OpenSeason()
    {
        if (App.ScreenManager is not { } menus)
            return;
        var window = menus.Take<MissionsWindow>();
        menus.ShowScreen(window.Screen);
        window._tabs.Open = 1;
    }

    public override void Show()
    {
        (_showsContributions, _shared) = (false, 0);
        base.Show();
        var manager = MissionsManager.Instance;
        if (manager?.ClanMission == null)
            _tank.Show();
        ChooseTab(manager);
        manager?.OnNeedContributions();
        manager?.UpdateMission();
        manager?.HasNewMissionData = false;
        App.ScreenManager?.Dequeue(this);
    }

    public override void Dismiss()
    {
        _dailyMissionRewardAnim.EnforceDeactivate();
        base.Dismiss();
    }

    protected override void OnAfterFrame()
    {
        base.OnAfterFrame();
        if (_missions.Height != _shared)
            ShareHeight();
        if (_toSlide > 0)
            Slide();
        PlaceNext();
    }

    protected override void Refresh(LocalProfile profile)
    {
        var manager = MissionsManager.Instance;
        var set = manager?.DailyMissions;
        ShowClan(profile, manager?.ClanMission);
        var missions = (manager?.Offered ?? []).OrderByDescending(static item => item.Progress).ThenBy(static item => item.Data.RewardValue)
            .ToLookup(static item => item.Data.IsEvent);
        var season = App.ActivityData.GetMilitaryMerit(Activity.MilitaryMeritCategory_1)?.config;
        ShowTabs(set, season?.EndDate, missions[true].Any(), missions[true].Count(static item => item.CanCollect()));
        var shown = missions[_tabs.Open == 1].Where(static item => !item.RewardCollected).ToList();
        ShowMissions(shown);
        // The season's last missions aren't followed by others.
        _next.Until = _tabs.Open == 1 && season?.EndDate <= set?.EndingDate ? null : set?.EndingDate;
        _next.IsAllDone = shown.Count == 0;
        _hasNext = set != null && !_showsContributions && (shown.Count == 0 || _next.Until != null);
        _missions.Active = !_showsContributions;
    }

    /// <summary>Each day begins with the daily missions, since they are new. After that the last tab stays, unless only the other one has
    /// missions left, or rewards to collect.</summary>
    private void ChooseTab(MissionsManager? manager)
    {
        if (manager?.DailyMissions?.GivenDate is var day && day != _day)
            (_day, _tabs.Open) = (day, 0);
        var left = (manager?.Offered ?? []).Where(static item => !item.Collected()).ToLookup(static item => item.CanCollect());
        var wanted = (left[true].Any() ? left[true] : left[false]).Select(static item => item.Data.IsEvent ? 1 : 0).ToHashSet();
        if (wanted.Count == 1)
            _tabs.Open = wanted.Single();
    }

    private static Task? Collect(MissionListItem row, MissionData.Item item) =>
        MissionsManager.Instance?.CollectDailyMissionReward(item.Data.UniqueId).Then(_ => row.CollectReward());

    private Task? CollectClan() =>
        MissionsManager.Instance?.CollectClanMissionReward().Then(mission => _dailyMissionRewardAnim.Activate(mission.GetReward()));

    /// <summary>Toggles between the contributors and the daily missions.</summary>
    private void OnPressClanMissionInfo()
    {
        var isAsked = !_showsContributions;
        _tabs.Open = 0;
        _showsContributions = isAsked;
        if (isAsked)
            MissionsManager.Instance?.OnNeedContributions();
        Refresh();
    }

    private void ShowMissionsAgain()
    {
        _showsContributions = false;
        Refresh();
    }

    /// <summary>Opens the screen where the mission can be completed.</summary>
    private void JumpAction(MissionData.Item item)
    {
        if (App.ScreenManager is not { } menus)
            return;
        switch (item.Data.Counts)
        {
            case MissionData.Deed.Upgrade when App.UserProfile is { EquippedTank: { } equipped } profile && !CanGetBetter(equipped):
                menus.OpenTanks(profile.Inventory.OfType<TankData.Item>().Where(CanGetBetter).MaxBy(static tank => tank.Tier)?.Data);
                break;
            case MissionData.Deed.Upgrade:
                menus.OpenUpgrades();
                break;
            case MissionData.Deed.Crate when App.UserProfile?.ChestSlots is { } slots
                && Enumerable.Range(0, slots.Count).Any(slot => slots[slot] != null):
                // The missions may have been opened from another screen.
                menus.ShowScreen(menus.BootScreen);
                Host.Scenes.Find<ChestsController>()?.PointOut();
                break;
            case MissionData.Deed.Crate:
                StoreWindow.Open(PackItemData.PackCategory.ChestPack);
                break;
            case MissionData.Deed.Card or MissionData.Deed.RareCard:
                menus.OpenLoadout();
                menus.Inventory.ShowCards();
                break;
            case MissionData.Deed.SpecialHit:
                menus.OpenLoadout();
                menus.Inventory.ShowAmmo();
                break;
            case var _ when item.Data.TankType is { Length: > 0 } role:
                menus.OpenTanks(App.UserProfile?.Inventory.OfType<TankData.Item>().Where(tank => tank.Data.Role == role)
                    .MaxBy(static tank => tank.Tier)?.Data);
                break;
            default:
                menus.OpenLevelSelect();
                if (item.Data.Mode is { } mode)
                    menus.LevelSelect.ChooseMode(mode.GameMode);
                break;
        }
    }

    /// <summary>True while a part of the tank can be upgraded.</summary>
    private static bool CanGetBetter(TankData.Item tank) =>
        tank.PartsUpgrades.Any(part => part.Level < tank.PartsUpgrades.GetMaxLevel(part.Name));
}
