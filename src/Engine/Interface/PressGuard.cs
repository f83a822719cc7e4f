using Duskroll.Engine.Input;

namespace Duskroll.Engine.Interface;

/// <summary>Why a button ignores a press. In short: a press counts if the player could read the button before it and isn't firing, and a
/// double click on a price buys once.</summary>
internal enum PressFault
{
    /// <summary>The press counts.</summary>
    None,

    /// <summary>The button has just appeared or changed, so the player can't have read it. Lasts <see cref="Button.ReadTime"/>, or
    /// <see cref="PressGuard.ChangeTime"/> after a change and where it has slid under the pointer that last pressed another button. Also
    /// for <see cref="Pointers.DoubleClickTime"/> after a press at the same place on a button that promised something else.</summary>
    Unread,

    /// <summary>The player has been firing since before he could read the button. Lasts until he pauses for half a second. If the press
    /// costs nothing, this matters only after a fight, and for <see cref="PressGuard.FiringTime"/> at most.</summary>
    Firing,

    /// <summary>The press costs something, and follows another one on this button within <see cref="Pointers.DoubleClickTime"/>.</summary>
    DoubleClick,

    /// <summary>The press costs nothing, but belongs to quick ones that began before the player could read the button. Lasts until he
    /// pauses for <see cref="Button.UsualReadTime"/>, and for <see cref="PressGuard.HammeringTime"/> at most.</summary>
    Hammering,
}

/// <summary>The last press on any button, with what that button promised.</summary>
internal readonly record struct ButtonPress(Button? Button, string? Promise, Vector2 At, double Time);

/// <summary>Protects a button against presses that weren't meant for it, for the reasons in <see cref="PressFault"/>.</summary>
internal sealed class PressGuard(Button button)
{
    /// <summary>Seconds for which a button that has changed its meaning ignores presses.</summary>
    public const double ChangeTime = 0.5;

    /// <summary>Seconds after which a button that costs nothing accepts presses of a player who fires on.</summary>
    public const double FiringTime = 3.3;

    /// <summary>Seconds after which a button that costs nothing accepts presses that follow one another quickly.</summary>
    public const double HammeringTime = 1;

    /// <summary>Seconds after a press in which the next of several equal buttons may come to lie under the pointer.</summary>
    private const double FollowTime = 1;

    /// <summary>When the button appeared or last changed. Infinite until it is painted; long ago once a press has counted.</summary>
    private double _seenAt = double.PositiveInfinity;
    private double _ignoresUntil = double.NegativeInfinity;
    private double _pressedAt = double.NegativeInfinity;
    private (string Promise, bool IsPaid)? _read;
    private int _painting = int.MinValue;

    /// <summary>Whether the button shows that it ignores presses: after a change, and after a press on a price that didn't count.</summary>
    public bool IsDim { get; private set; }

    private double Now => button.Clock.UnscaledTime;

    public PressFault Judge(double time)
    {
        var readAt = Math.Max(_seenAt + button.ReadTime, _ignoresUntil);
        if (time < readAt)
            return PressFault.Unread;
        // Other free buttons don't heed shots: cards are played while firing, and in the menus a press on nothing isn't one.
        var heedsShots = button.IsPaid || (button.ReadTime > Button.UsualReadTime && time - _seenAt < FiringTime);
        if (heedsShots && button.Host.Get<Devices>().FiresSince < readAt)
            return PressFault.Firing;
        if (button.IsPaid)
            return time - _pressedAt < Pointers.DoubleClickTime ? PressFault.DoubleClick : PressFault.None;
        return time - _pressedAt < Button.UsualReadTime && time - _seenAt < HammeringTime ? PressFault.Hammering : PressFault.None;
    }

    /// <summary>Records a press. Returns whether it counts. It was made at <paramref name="time"/>, or in a slow frame until
    /// <paramref name="latest"/>.</summary>
    public bool Accept(double time, double latest)
    {
        var counts = Judge(time) == PressFault.None;
        _pressedAt = latest;
        if (counts)
            _seenAt = double.NegativeInfinity;
        else
            IsDim |= button.IsPaid;
        return counts;
    }

    /// <summary>Ignores presses for some seconds, because the button has changed.</summary>
    public void Ignore(double seconds) => (_seenAt, _ignoresUntil, IsDim) = (Now, Math.Max(_ignoresUntil, Now + seconds), true);

    /// <summary>Called each time the button is painted. Detects that it has become visible or has changed its meaning.</summary>
    public void OnPainted(int painting)
    {
        var wasSeen = painting <= _painting + 1 && !double.IsPositiveInfinity(_seenAt);
        _painting = painting;
        if (!wasSeen)
            (_seenAt, IsDim) = (Now, Now < _ignoresUntil);
        if (button.Promise is not { } promise)
            return;
        if (wasSeen && _read is { } read && (promise != read.Promise || (button.IsPaid && !read.IsPaid)))
            Ignore(ChangeTime);
        _read = (promise, button.IsPaid);
    }

    /// <summary>Called when the button becomes active, before it is painted.</summary>
    public void OnShown() => _seenAt = double.PositiveInfinity;

    /// <summary>Called when the button comes to lie under a resting pointer, with the last press if that was at the same place.</summary>
    public void OnSlidUnder(ButtonPress? last)
    {
        var press = last.GetValueOrDefault();
        var isEqual = IsEqual(press);
        if (last != null && press.Button != button && !isEqual)
            Ignore(ChangeTime);
        else if (isEqual && Now - press.Time < FollowTime)
            // A player who collects one row after the other expects the next one: only a double click isn't meant for it.
            (_seenAt, _ignoresUntil) = (double.NegativeInfinity, Math.Max(_ignoresUntil, press.Time + button.ReadTime));
        else
            _seenAt = Now;
    }

    /// <summary>Called before a press, if the last one hit another button at the same place. Strips of cards roll by themselves after a
    /// press: the second one of a double click isn't meant for the next card.</summary>
    public void OnPressedAfter(ButtonPress last)
    {
        if (IsEqual(last))
            _ignoresUntil = Math.Max(_ignoresUntil, last.Time + button.ReadTime);
        else
            (_seenAt, _ignoresUntil) = (Math.Max(_seenAt, last.Time), Math.Max(_ignoresUntil, last.Time + Pointers.DoubleClickTime));
    }

    /// <summary>Called each frame while presses are ignored.</summary>
    public void Advance() => IsDim &= Judge(Now) != PressFault.None;

    /// <summary>Whether a press here costs nothing and does the same as the last one, for example to the next row.</summary>
    private bool IsEqual(ButtonPress last) => !button.IsPaid && last.Promise is { Length: > 0 } && last.Promise == button.Promise;
}
