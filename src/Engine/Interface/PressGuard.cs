using Duskroll.Engine.Input;

namespace Duskroll.Engine.Interface;

/// <summary>Why a button ignores a press.</summary>
internal enum PressFault
{
    /// <summary>The press counts.</summary>
    None,

    /// <summary>The player has seen the button for less than <see cref="Button.ReadTime"/>, and meant what was there before.</summary>
    New,

    /// <summary>The button has changed its meaning, or has come to lie where another one was just pressed. Lasts
    /// <see cref="PressGuard.ChangeTime"/>, or as long as <see cref="Button.IgnorePresses"/> was told.</summary>
    Changed,

    /// <summary>The player has kept pressing since before the button accepted presses, for example to fire. Ends after a pause of
    /// <see cref="Button.ReadTime"/>, or with <see cref="PressGuard.Insistence"/>. If a press costs something, only a pause of half a
    /// second ends it.</summary>
    Hammering,

    /// <summary>The press costs something, and follows another one within <see cref="Pointers.DoubleClickTime"/>.</summary>
    DoubleClick,
}

/// <summary>The last press on any button, with what that button promised.</summary>
internal readonly record struct ButtonPress(Button? Button, string? Promise, Vector2 At, double Time);

/// <summary>Protects a button against presses that weren't meant for it, for the reasons in <see cref="PressFault"/>.</summary>
internal sealed class PressGuard(Button button)
{
    /// <summary>Seconds for which a button that has changed its meaning ignores presses.</summary>
    public const double ChangeTime = 0.5;

    /// <summary>Repeated presses are accepted after this many times <see cref="Button.ReadTime"/>, unless they cost something.</summary>
    public const double Insistence = 3.3;

    /// <summary>Seconds after a press in which the next of several equal rows may slide under the pointer.</summary>
    private const double FollowTime = 1;

    /// <summary>When the player first saw the button. Infinite until the next frame, since presses that came meanwhile were made before it
    /// was drawn; long ago once a press has counted.</summary>
    private double _seenAt = double.NegativeInfinity;
    private double _changedUntil = double.NegativeInfinity;
    private double _pressedAt = double.NegativeInfinity;
    private (string Promise, bool IsPaid)? _read;
    private int _painting = int.MinValue;

    /// <summary>Whether the button shows that it ignores presses: after a change, and after a press on a price that didn't count.</summary>
    public bool IsDim { get; private set; }

    private double Now => button.Clock.UnscaledTime;

    public PressFault Judge(double time)
    {
        var readAt = _seenAt + button.ReadTime;
        if (time < _changedUntil)
            return PressFault.Changed;
        if (time < readAt)
            return PressFault.New;
        if (button.IsPaid)
        {
            return button.Host.Get<Devices>().PausedAt < Math.Max(_changedUntil, readAt) ? PressFault.Hammering
                : time - _pressedAt < Pointers.DoubleClickTime ? PressFault.DoubleClick
                : PressFault.None;
        }
        return time - _pressedAt < button.ReadTime && time - _seenAt < Insistence * button.ReadTime
            ? PressFault.Hammering
            : PressFault.None;
    }

    /// <summary>Records a press. Returns whether it counts.</summary>
    public bool Accept(double time)
    {
        var counts = Judge(time) == PressFault.None;
        _pressedAt = time;
        if (counts)
            _seenAt = double.NegativeInfinity;
        else
            IsDim |= button.IsPaid;
        return counts;
    }

    /// <summary>Ignores presses for some seconds, because the button has changed.</summary>
    public void Ignore(double seconds) =>
        (_seenAt, _changedUntil, IsDim) = (double.PositiveInfinity, Math.Max(_changedUntil, Now + seconds), true);

    /// <summary>Called each time the button is painted. Detects that it has become visible or has changed its meaning.</summary>
    public void OnPainted(int painting)
    {
        var wasSeen = painting <= _painting + 1;
        _painting = painting;
        if (!wasSeen)
            (_seenAt, IsDim) = (double.PositiveInfinity, Now < _changedUntil);
        if (button.Promise is not { } promise)
            return;
        if (wasSeen && _read is { } read && (promise != read.Promise || (button.IsPaid && !read.IsPaid)))
            Ignore(ChangeTime);
        _read = (promise, button.IsPaid);
    }

    /// <summary>Called when the button comes to lie under a resting pointer, with the last press if that was at the same place.</summary>
    public void OnSlidUnder(ButtonPress? last)
    {
        var press = last.GetValueOrDefault();
        var isEqual = press.Promise is { Length: > 0 } && press.Promise == button.Promise;
        if (last != null && press.Button != button && (button.IsPaid || !isEqual))
            Ignore(ChangeTime);
        else if (isEqual && Now - press.Time < FollowTime && _seenAt < Now)
            // A player who collects one row after the other expects the next one: only a double click isn't meant for it.
            (_seenAt, _changedUntil) = (double.NegativeInfinity, Math.Max(_changedUntil, press.Time + button.ReadTime));
        else
            _seenAt = double.PositiveInfinity;
    }

    /// <summary>Called each frame while presses are ignored.</summary>
    public void Advance()
    {
        if (double.IsPositiveInfinity(_seenAt))
            _seenAt = Now;
        IsDim &= Judge(Now) != PressFault.None;
    }
}
