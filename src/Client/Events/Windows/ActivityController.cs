/*
 * Queues the weekend pop-up when the garage home appears, if the player has enough battles, the
 * resource activity runs and the day's mark is still due.
 */
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Events.Windows;

/// <summary>Announces the weekend's bonus once a day.</summary>
public sealed class ActivityController : HomeController
{
    private static readonly DayMark _seen = new("WeekendActivityShowDate");

    public override void OnGarageHomeShown()
    {
        if (App.UserProfile is not { Stats.Battles: >= Activity.BattlesBeforeWeekends } || !App.ActivityData.IsResourceActivity
            || !_seen.IsDue || App.ScreenManager is not { } menus)
            return;
        // The mark is set in the callback, not on queueing, and isStillOn checks the activity
        // again later.
        menus.EnqueueWindow(
            menus.Take<WeekendActivityPopUp>(), WindowPriority.WeekendActivity, static _ => _seen.MarkDone(),
            isStillOn: static () => App.ActivityData.IsResourceActivity);
    }
}
