/*
 * Shows a maintenance notice, either ahead of time or while it is in force. Setup stores the
 * notice and decides whether the screen opens and has a button; from then on OnFrame renews the
 * headline and the bar from the server's time. Setup writes to labels of the base class and of
 * Details, so the widgets have to be built before it.
 */
using System.Globalization;
using Duskroll.Engine.Interface;

namespace Duskroll.Shell;

/// <summary>Screen of the maintenance notice. An announcement in advance can be closed, and then stays closed until the next
/// start.</summary>
public sealed class Maintenance() : NoticeScreen(Texts.WorkshopIsOpen)
{
    private Gauge _bar = null!;
    private Label _begin = null!;
    private Label _end = null!;
    private Widget _time = null!;
    private MaintenanceInfo? _notice;
    /// <summary>
    /// Set by a click and never reset. It holds back announcements only, not a maintenance in
    /// force.
    /// </summary>
    private bool _alreadyShown;
    /// <summary>
    /// State at the last Setup. Without it, OnFrame would close an announcement at once, since that
    /// isn't in force either.
    /// </summary>
    private bool _wasInForce;

    /// <summary>Progress of the maintenance, from its start to its end.</summary>
    protected override IEnumerable<Widget> Details =>
    [
        _time = new Widget
        {
            Size = new(640, 64), Children =
            [
                _bar = new Gauge { Anchor = Anchor.TopEdge, Height = 9 },
                _begin = new Label(Look.Note with { Size = 21 }) { Anchor = Anchor.BottomLeft, Wraps = false },
                _end = new Label(Look.Note with { Size = 21 }) { Anchor = Anchor.BottomRight, Wraps = false },
            ],
        },
    ];

    public void Setup(MaintenanceInfo notice)
    {
        _notice = notice;
        var isInForce = notice.IsInForce;
        Sentence = notice.content;
        // An empty caption hides the button, so the player can't close the screen during the
        // maintenance.
        Action = isInForce ? "" : Texts.Ok;
        Pressed = OnClick;
        ShowTime();
        Object.Active = isInForce || (notice.needShow && !_alreadyShown);
        _wasInForce = isInForce;
    }

    public void OnClick()
    {
        _alreadyShown = true;
        Object.Active = false;
    }

    /// <summary>Closes itself at the end of the maintenance.</summary>
    protected override void OnFrame()
    {
        if (_wasInForce && _notice is { IsInForce: false })
            Object.Active = false;
        else
            ShowTime();
    }

    private void ShowTime()
    {
        // There is nothing to show before the first Setup.
        if (_notice is not { } notice)
            return;
        var (start, end, now) = (notice.StartTime, notice.EndTime, App.ServerTime);
        (_time.Active, _begin.Text, _end.Text) = (notice.IsInForce, TimeOfDay(start), TimeOfDay(end));
        // From 10:00 to 12:00, 10:30 gives 0.25. Outside the maintenance the value leaves the
        // range 0 to 1, but then _time is hidden.
        _bar.Value = (float)((now - start) / (end - start));
        Headline = notice.IsInForce ? Texts.BackIn.GetLocalized(Roughly(end - now))
            : now < start ? Texts.WorkshopAt.GetLocalized(TimeOfDay(start))
            : Texts.WorkIsDone;
    }

    /// <summary>Formats a duration with non-breaking spaces.</summary>
    private static string Roughly(TimeSpan time) =>
        (time.TotalHours < 1 ? Texts.Minutes.GetLocalized($"{Math.Ceiling(time.TotalMinutes)}") : Utils.FormatTimeSpanInText(time))
            .Replace(' ', '\u00A0');

    private static string TimeOfDay(DateTime time) => time.ToWallClock().ToString("t", CultureInfo.CurrentCulture);
}
