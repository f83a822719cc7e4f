using Duskroll.Engine.Input;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Engine.Interface;

/// <summary>A button with protection against accidental presses. A press right after the button has appeared was meant for something else
/// and is ignored. A button that has changed its meaning, or appears where another one was just pressed, is dimmed until it accepts
/// presses. One that costs something only accepts a press after a pause, so that a player who keeps firing buys nothing, and a double click
/// buys once.</summary>
public class Button : Control, IPointerClick
{
    /// <summary>Repeated presses are accepted after this many times <see cref="ReadTime"/>, unless the button costs something.</summary>
    private const double Insistence = 3.3;

    /// <summary>Seconds for which a button that has changed its meaning ignores presses.</summary>
    private const double ChangeTime = 0.5;

    /// <summary>Seconds in which a button is dimmed, and in which it becomes bright again.</summary>
    private const float DimTime = 0.15f;

    private double _shownAt = double.NegativeInfinity;
    private double _hurriedAt = double.NegativeInfinity;
    private double _deafUntil = double.NegativeInfinity;
    private double _clickedAt = double.NegativeInfinity;
    private string? _read;
    private bool _wasPaid;
    private int _painting = -1;
    private ButtonStyle? _style;
    private PanelStyle? _shine;

    public Button(string text = "", ButtonStyle? style = null)
    {
        // A style that was set while the button was built takes precedence.
        _style ??= style;
        if (text.Length > 0)
            Text = text;
    }

    public Button(ButtonStyle style) : this("", style)
    {
    }

    public Action? Clicked { get; set; }

    /// <summary>Seconds after appearing in which presses are ignored; longer where the player comes from a fight and may still be
    /// firing.</summary>
    public double ReadTime { get; init; } = 0.3;

    /// <summary>Whether it is highlighted under the mouse. Off for invisible areas that only catch clicks.</summary>
    public bool Shines { get; init; } = true;

    public ButtonStyle Style
    {
        get => _style ?? Look.Plain;
        set
        {
            _style = value;
            _shine = null;
            Label?.Color = value.Text;
            Repaint();
        }
    }

    /// <summary>True while presses are ignored because the button has just appeared.</summary>
    public bool IsNew => IsNewAt(Clock.UnscaledTime);

    /// <summary>True while it is dimmed because it doesn't accept presses yet.</summary>
    public bool IsDim { get; private set; }

    /// <summary>Progress of the dimming from 0 to 1.</summary>
    internal float Dimness { get; private set; }

    /// <summary>The label; created when there is a text.</summary>
    public Label? Label { get; private set; }

    public string Text
    {
        get => Label?.Text ?? "";
        set
        {
            if (Label == null)
            {
                Label = new Label(Look.Action) { Anchor = Anchor.Fill, Margins = new(14, 6), Color = Style.Text, Align = Anchor.Centre };
                Object.AddChild(Label.Object);
            }
            Label.Text = value;
            ContentChanged();
        }
    }

    /// <summary>Text that tells what a press does, for buttons whose meaning can change; null while it is covered.</summary>
    protected internal virtual string? Promise => "";

    /// <summary>True when a press costs something. The button is then protected even if its text is the same as before.</summary>
    protected internal virtual bool IsPaid => false;

    protected override bool Yields => !IsDim;

    /// <summary>Raises <see cref="Clicked"/>, even if the player couldn't press the button now.</summary>
    public virtual void Click()
    {
        Host.Get<Display>().RaiseUsed(this);
        Clicked.Raise();
    }

    /// <summary>Dims the button and ignores presses for some seconds, because its meaning has changed or another one was just pressed
    /// here.</summary>
    public void IgnorePresses(double seconds = ChangeTime)
    {
        (IsDim, _deafUntil) = (true, Math.Max(_deafUntil, Clock.UnscaledTime + seconds));
        Appear();
    }

    public void OnPointerClick(PointerEvent pointer) => Press(pointer.PressTime);

    protected internal override void Submit() => Press(Clock.UnscaledTime);

    protected internal override float MeasureWidth() => MathF.Max(Look.Touch, Label == null ? 0 : Label.MeasureWidth() + 64);

    protected internal override float MeasureHeight(float width) => Label == null ? Look.Touch : 80;

    protected internal override void Paint(Painter painter)
    {
        var panel = Style.Panel;
        painter.Panel(Rect, panel);
        if (Shines && IsHovered && Placement.IsInteractable)
            painter.Panel(
                Rect, _shine ??= new(Color.White.Fade(0.08f)) { Cut = panel.Cut, Radius = panel.Radius, CutsBelow = panel.CutsBelow });
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Dimness = 0;
    }

    /// <summary>Restarts the time in which presses are ignored.</summary>
    internal void Appear()
    {
        _shownAt = Clock.UnscaledTime;
        if (IsDim || Dimness > 0)
            Move();
    }

    /// <summary>Called each time the canvas paints this button. Detects that it has become visible or has changed its meaning.</summary>
    internal void OnPainted(int painting)
    {
        var isSeenOn = painting <= _painting + 1 && _painting >= 0;
        _painting = painting;
        if (!isSeenOn)
        {
            // It may have been hidden while it was dimmed.
            IsDim &= Clock.UnscaledTime < _deafUntil;
            Appear();
        }
        if (Promise is not { } promise)
            return;
        if (isSeenOn && _read != null && (promise != _read || (IsPaid && !_wasPaid)))
            IgnorePresses();
        (_read, _wasPaid) = (promise, IsPaid);
    }

    private protected override bool Advance(float delta)
    {
        IsDim &= IsNew;
        var goal = IsDim ? 1 : 0;
        if (Dimness != goal)
        {
            Dimness = Maths.MoveTowards(Dimness, goal, delta / DimTime);
            Repaint();
        }
        return base.Advance(delta) || IsDim || Dimness > 0;
    }

    private void Press(double time)
    {
        if (!IsNewAt(time))
        {
            if (!Placement.IsInteractable)
                return;
            _clickedAt = time;
            Click();
            return;
        }
        _hurriedAt = time;
        // Shows why the press has no effect.
        IsDim |= IsPaid;
        Move();
    }

    private bool IsNewAt(double time) => time < _deafUntil || (IsPaid
        ? time - _clickedAt < Pointers.DoubleClickTime || Host.Get<Devices>().PausedAt < Math.Max(_deafUntil, _shownAt + ReadTime)
        : time - _shownAt < Insistence * ReadTime && time - Math.Max(_shownAt, _hurriedAt) < ReadTime);
}
