/*
 * Home banner for the weekend activity, shown to players with enough battles while the activity
 * runs; its texts, value and dates come from WeekendActivityPopUp.
 */
using Duskroll.Battle.Entry.Windows;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Events.Windows;

/// <summary>Banner for the weekend's bonus to the best players of a battle.</summary>
[HomePart(HomeEdge.Event, 50)]
public sealed class WeekendBanner() : EventBanner("convoy", Texts.WeekendConvoy)
{
    public override bool IsThere => Battles >= Activity.BattlesBeforeWeekends && Activities.IsResourceActivity;

    public override DateTime? Start => WeekendActivityPopUp.StartTime;

    public override string Words => WeekendActivityPopUp.Words;

    public override (Picture? Icon, string Text) Value => WeekendActivityPopUp.Value;

    public override string Verb => Texts.ToBattle;

    public override string Rules => Texts.WeekendRules;

    public override void Refresh(LocalProfile profile)
    {
        // The countdown is cleared while the banner is not due, as EndTime yields a date even when
        // no activity is running.
        Time.Until = IsThere ? WeekendActivityPopUp.EndTime : null;
        Note = WeekendActivityPopUp.Title;
    }

    public override void GoOn() => App.ScreenManager?.OpenLevelSelect();
}
