/*
 * Lists the daily missions with their rewards and the time until new ones arrive. Show asks
 * MissionsManager to update, and Refresh reads the manager's current set, sorts it and fills the
 * rows. Each row calls back into Collect or JumpAction. Without a manager the list stays empty and
 * collecting does nothing.
 */
using System.Collections;
using Duskroll.Battle.Entry.Windows;
using Duskroll.Engine.Interface;
using Duskroll.Garage.Windows;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Events.Windows;

/// What there is to do today, and what it brings. What is done stands on top.
public sealed class MissionsWindow : ProfileWindow
{
    private readonly Label _allMissionComplete = new(Texts.AllDone, Look.Heading with { Color = Look.Good }) { Height = 60 };
    private readonly Countdown _time = new(Look.Note) { Words = Texts.NewOnesIn, Wraps = false };
    private RowList<MissionListItem> _missions = null!;

    /// In its own screen it takes the place of the one before.
    public UIScreen Screen => field ??= new SceneObject("Missions").Add(new UIScreen { Windows = { this } });

    public override void Show()
    {
        base.Show();
        MissionsManager.Instance?.UpdateMission();
    }

    protected override void Build() => Children =
    [
        new ScreenFrame(this, Texts.Missions, Purse.Fuel, Purse.Silver, Purse.Gold),
        new VerticalLayout
        {
            Anchor = Anchor.Top, Position = new(0, -150), Width = 1180, Spacing = 18, Children =
            [
                new HorizontalLayout { Height = 48, Spacing = 24, Stretch = false, Align = Anchor.Left, Children = [new Label(Texts.Today, Look.Heading) { Wraps = false }, _time] },
                _missions = new(() => new MissionListItem { Collect = Collect, JumpAction = JumpAction }, new VerticalLayout { Spacing = 12 }),
                _allMissionComplete,
            ],
        },
    ];

    protected override void Refresh(LocalProfile profile)
    {
        var set = MissionsManager.Instance?.DailyMissions;
        // Event missions are left out. False sorts before true, so collected missions sink to the
        // end; among the others the highest progress leads, and equal progress puts the lower
        // reward value first. A finished but uncollected mission thus stands above a half-done
        // one, and both above a collected one.
        List<MissionData.Item> missions = [.. (set?.Items ?? []).Where(static item => !item.Data.IsEvent)
            .OrderBy(static item => item.RewardCollected).ThenByDescending(static item => item.Progress).ThenBy(static item => item.Data.RewardValue)];
        _missions.Show(missions, static (row, item) => row.Setup(item));
        // The count is checked because TrueForAll is true for an empty list, which would announce
        // that all is done when there are no missions.
        _allMissionComplete.Active = missions.Count > 0 && missions.TrueForAll(static item => item.RewardCollected);
        _time.Until = set?.EndingDate;
    }

    private object Collect(MissionData.Item item) => StartRoutine(CollectReward(item.Data.UniqueId));

    private static IEnumerator CollectReward(UniqueId mission)
    {
        if (MissionsManager.Instance is not { } manager)
            yield break;
        yield return manager.CollectDailyMissionReward(mission);
        // Success is judged by the mission's state after the request. A mission that is no longer
        // in the set gives no warning.
        if (manager.DailyMissions?.Find(mission) is { RewardCollected: false })
            App.ShowWarningMessage(Ui.Texts.TryAgain);
    }

    /// Leads to where the mission is done.
    private void JumpAction(MissionData.Item item)
    {
        // Upgrade missions open the upgrades and crate missions just close this window; all other
        // deeds lead to the level selection.
        if (App.ScreenManager is not { } menus)
            return;
        if (item.Data.Counts == MissionData.Deed.Upgrade)
            menus.OpenUpgrades();
        else if (item.Data.Counts == MissionData.Deed.Crate)
            Back();
        else
            menus.OpenLevelSelect();
    }
}
