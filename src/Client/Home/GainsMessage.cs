using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Home;

/// <summary>Toast with an icon and an amount for each gain. Gains that come in quick succession, as after a battle, share one
/// toast.</summary>
public sealed class GainsMessage : Widget
{
    /// <summary>Seconds after the last gain until the toast appears.</summary>
    private const float GatherTime = 0.3f;
    private const float ShowTime = 4;
    private const float SlideTime = 0.25f;

    /// <summary>Height of a notification, with the gap below it.</summary>
    private const float NotificationHeight = 96;

    private readonly List<(Picture Icon, string Words, int Amount)> _gains = [];
    private readonly RowList<Amount> _rows = new(
        static () => new Amount(size: 28),
        new HorizontalLayout { Spacing = 30, Align = Anchor.Centre, Stretch = false });
    private readonly NotificationsController _notifications;
    private readonly Panel _panel;
    private float _age;
    private float _shown;

    /// <summary>Stands below <paramref name="notifications"/> while there are any.</summary>
    public GainsMessage(NotificationsController notifications)
    {
        (_notifications, Anchor) = (notifications, Anchor.Fill);
        Children =
        [
            _panel = new Panel(Look.MarkedPlate)
            {
                Anchor = Anchor.Top, StopsPointer = false, Active = false, Children = [_rows],
                Components = { new HorizontalLayout { Padding = new(30, 12, 34, 12), Align = Anchor.Centre, Stretch = false } },
            },
        ];
    }

    /// <summary>Adds a gain. <paramref name="words"/> is the format of the amount; gains with the same icon and format are
    /// summed.</summary>
    public void Add(Picture icon, string words, int amount)
    {
        var place = _gains.FindIndex(gain => gain.Icon == icon && gain.Words == words);
        if (place < 0)
            _gains.Add((icon, words, amount));
        else
            _gains[place] = (icon, words, _gains[place].Amount + amount);
        _age = MathF.Min(_age, _panel.Active ? GatherTime : 0);
        if (_panel.Active)
            Write();
    }

    protected override void OnFrame()
    {
        // The toast would cover an open window, so it waits for the home screen.
        var isCovering = App.ScreenManager is { Count: > 1 };
        if (_gains.Count == 0 || (!_panel.Active && isCovering))
            return;
        if (!isCovering)
            _age += Clock.UnscaledDelta;
        if (_age < GatherTime)
            return;
        if (!_panel.Active)
        {
            _panel.Active = true;
            Write();
        }
        var isLeaving = _age > GatherTime + ShowTime;
        _shown = Maths.MoveTowards(_shown, isLeaving || isCovering ? 0 : 1, Clock.UnscaledDelta / SlideTime);
        var top = NotificationsController.Top + (NotificationHeight * _notifications.Shown);
        (_panel.Alpha, _panel.Position) = (_shown, new(0, (40 * (1 - _shown)) - top));
        if (!isLeaving || _shown > 0)
            return;
        _gains.Clear();
        (_panel.Active, _age) = (false, 0);
    }

    private void Write() => _rows.Show(
        _gains, static (row, gain) => (row.Icon, row.Text) = (gain.Icon, string.Format(gain.Words, $"{gain.Amount:N0}")));
}
