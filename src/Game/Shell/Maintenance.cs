using System.Globalization;

namespace Duskroll.Shell;

/// The notice of the servers' keepers. One that only announces can be put away, and then rests until the next start.
public sealed class Maintenance() : NoticeScreen(Texts.WorkshopIsOpen)
{
    private MaintenanceInfo? _notice;
    private bool _alreadyShown;

    public void Setup(MaintenanceInfo notice)
    {
        _notice = notice;
        var isInForce = notice.IsInForce;
        Sentence = notice.content;
        Action = isInForce ? "" : Texts.Ok;
        Pressed = OnClick;
        ShowTime();
        Object.Active = isInForce || (notice.needShow && !_alreadyShown);
    }

    public void OnClick()
    {
        _alreadyShown = true;
        Object.Active = false;
    }

    protected override void OnFrame() => ShowTime();

    private void ShowTime()
    {
        if (_notice is not { } notice)
            return;
        var (start, end, now) = (notice.StartTime, notice.EndTime, App.ServerTime);
        Headline = notice.IsInForce
            ? Texts.BackIn.GetLocalized(Utils.FormatTimeSpanShorterTimeLeft(end - now))
            : Texts.WorkshopAt.GetLocalized(TimeOfDay(start));
    }

    /// As the clock on the player's wall shows it.
    private string TimeOfDay(DateTime time) =>
        TimeZoneInfo.ConvertTimeFromUtc(DateTime.SpecifyKind(time, DateTimeKind.Utc), Clock.Source.LocalTimeZone).ToString("t", CultureInfo.CurrentCulture);
}
