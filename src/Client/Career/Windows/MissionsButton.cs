/*
 * Leads from the left edge of the home screen to the missions while daily missions are enabled;
 * its alert stays at zero as long as there is no MissionsManager instance.
 */
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Career.Windows;

[HomePart(HomeEdge.Left, 10)]
public sealed class MissionsButton() : HomeButton("missions", Texts.Missions)
{
    public override bool IsThere => MissionsManager.DailyMissionEnabled;

    protected override void Open(ScreenManager menus) => menus.ShowScreen(menus.Take<MissionsWindow>().Screen);

    /// <summary>Shows the number of rewards to collect.</summary>
    protected override void Refresh(LocalProfile profile) => Alert.Count = MissionsManager.Instance?.CountToCollect() ?? 0;
}
