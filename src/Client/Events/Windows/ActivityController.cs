using System.Globalization;
using Duskroll.Engine.Storage;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Events.Windows;

/// <summary>Tells of the weekend's bonus, once a day.</summary>
public sealed class ActivityController : HomeController
{
    private const string SeenKey = "WeekendActivityShowDate";

    public override void OnGarageHomeShown()
    {
        var (kept, today) = (Host.Get<Preferences>(), Clock.LocalNow.ToString("d", CultureInfo.InvariantCulture));
        if (App.UserProfile is not { Stats.Battles: >= WeekendBanner.FirstBattles } || !App.ActivityData.IsResourceActivity
            || kept.GetText(SeenKey) == today || App.ScreenManager is not { } menus)
            return;
        menus.EnqueueWindow(menus.Take<WeekendActivityPopUp>(), WindowPriority.WeekendActivity, _ =>
        {
            kept.Set(SeenKey, today);
            kept.Save();
        });
    }
}
