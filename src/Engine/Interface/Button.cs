using Duskroll.Engine.Input;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Engine.Interface;

/// <summary>A button that ignores presses that weren't meant for it, for example right after it has appeared. <see cref="PressFault"/>
/// lists the reasons.</summary>
public class Button : Control, IPointerClick
{
    /// <summary>Seconds in which a button is dimmed, and in which it becomes bright again.</summary>
    private const float DimTime = 0.15f;

    /// <summary><see cref="ReadTime"/> of a button that doesn't appear after a fight.</summary>
    internal const double UsualReadTime = 0.3;

    private ButtonStyle? _style;
    private PanelStyle? _shine;
    private long _hiddenIn = -1;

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
    public double ReadTime { get; init; } = UsualReadTime;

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

    /// <summary>False while a press would be ignored.</summary>
    public bool AcceptsPresses => Guard.Judge(Clock.UnscaledTime) == PressFault.None;

    /// <summary>True while it is dimmed because it doesn't accept presses yet.</summary>
    public bool IsDim => Guard.IsDim;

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

    /// <summary>Created when first used, which can be while the button is built.</summary>
    private PressGuard Guard => field ??= new(this);

    /// <summary>Raises <see cref="Clicked"/>, even if the player couldn't press the button now.</summary>
    public virtual void Click()
    {
        Host.Get<Display>().RaiseUsed(this);
        Clicked.Raise();
    }

    /// <summary>Dims the button and ignores presses for some seconds, because its meaning has changed or another one was just pressed
    /// here.</summary>
    public void IgnorePresses(double seconds = PressGuard.ChangeTime)
    {
        Guard.Ignore(seconds);
        Move();
    }

    public void OnPointerClick(PointerEvent pointer) => Press(pointer.InputTime, pointer.PressTime);

    protected internal override void Submit() => Press(Clock.InputTime, Clock.UnscaledTime);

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

    protected override void OnEnabled()
    {
        base.OnEnabled();
        // Lists may hide their rows for a moment to fill them again.
        if (Clock.Frame != _hiddenIn)
            Guard.OnShown();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        _hiddenIn = Clock.Frame;
        Dimness = 0;
    }

    /// <summary>Called each time the canvas paints this button.</summary>
    internal void OnPainted(int painting)
    {
        Guard.OnPainted(painting);
        Watch();
    }

    /// <summary>Called when it comes to lie under a resting pointer, with the last press if that was at the same place.</summary>
    internal void OnSlidUnder(ButtonPress? last)
    {
        Guard.OnSlidUnder(last);
        Watch();
    }

    /// <summary>Called before a press, if the last one hit another button at the same place.</summary>
    internal void OnPressedAfter(ButtonPress last) => Guard.OnPressedAfter(last);

    private protected override bool Advance(float delta)
    {
        Guard.Advance();
        var goal = IsDim ? 1 : 0;
        if (Dimness != goal)
        {
            Dimness = Maths.MoveTowards(Dimness, goal, delta / DimTime);
            Repaint();
        }
        return base.Advance(delta) || IsDim || Dimness > 0;
    }

    private void Press(double time, double latest)
    {
        if (!Placement.IsInteractable)
            return;
        if (Guard.Accept(time, latest))
            Click();
        else
            Move();
    }

    /// <summary>Has <see cref="Advance"/> follow the guard while presses are ignored.</summary>
    private void Watch()
    {
        if (IsDim || !AcceptsPresses)
            Host.Get<Display>().Move(this);
    }
}
