using Duskroll.Engine.Input;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Engine.Interface;

/// <summary>Something to press. A press that comes before anybody can have read it was meant for what was there before, and does
/// nothing. What has turned into something else, or lies where another one was pressed, is dim until it listens. One that costs something
/// listens only after a pause between the presses: who fires on buys nothing, however long he does.</summary>
public class Button : Control, IPointerClick
{
    /// <summary>Who hammers on is believed after so many times that he could have read it, unless it costs something.</summary>
    private const double Insistence = 3.3;

    /// <summary>Seconds that it takes to see that it isn't any more what was just pressed.</summary>
    private const double ChangeTime = 0.5;

    private double _shownAt = double.NegativeInfinity;
    private double _hurriedAt = double.NegativeInfinity;
    private double _deafUntil = double.NegativeInfinity;
    private string? _read;
    private bool _wasPaid;
    private int _painting = -1;
    private ButtonStyle? _style;
    private PanelStyle? _shine;

    public Button(string text = "", ButtonStyle? style = null)
    {
        // A style that was chosen while the button was built stays.
        _style ??= style;
        if (text.Length > 0)
            Text = text;
    }

    public Button(ButtonStyle style) : this("", style)
    {
    }

    public Action? Clicked { get; set; }

    /// <summary>Seconds that it takes to read it: more where the player comes from a fight, and fires on.</summary>
    public double ReadTime { get; init; } = 0.3;

    /// <summary>Lightens under the mouse. Not for a ground that only catches what is pressed beside other things.</summary>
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

    /// <summary>Has just appeared where the pointer may rest.</summary>
    public bool IsNew => IsNewAt(Clock.UnscaledTime);

    /// <summary>Hears nothing yet, and looks like it.</summary>
    public bool IsDim { get; private set; }

    /// <summary>What is written on it; made when there is a text.</summary>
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

    /// <summary>The words that tell what a press does, where others may take their place; null while they are covered.</summary>
    protected internal virtual string? Promise => "";

    /// <summary>A press costs something, so that it matters also under the same words.</summary>
    protected internal virtual bool IsPaid => false;

    internal override bool LooksDisabled => IsDim || base.LooksDisabled;

    protected override bool Yields => !IsDim;

    /// <summary>Raises the click, whether the player could press it now or not.</summary>
    public virtual void Click()
    {
        Host.Get<Display>().TellUsed(this);
        Clicked.Raise();
    }

    /// <summary>It stands for something else from now on, or where something else was pressed, and has to be read. Where presses go on
    /// that are meant for something else, that takes longer.</summary>
    public void ShowAnew(double seconds = ChangeTime)
    {
        (IsDim, _deafUntil) = (true, Clock.UnscaledTime + seconds);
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

    /// <summary>It has come to where the player sees or points at it.</summary>
    internal void Appear()
    {
        _shownAt = Clock.UnscaledTime;
        if (IsDim)
            Move();
    }

    /// <summary>Tells in which painting of its canvas it is seen.</summary>
    internal void SeenIn(int painting)
    {
        var isSeenOn = painting <= _painting + 1 && _painting >= 0;
        _painting = painting;
        if (!isSeenOn)
            Appear();
        if (Promise is not { } promise)
            return;
        if (isSeenOn && _read != null && (promise != _read || (IsPaid && !_wasPaid)))
            ShowAnew();
        (_read, _wasPaid) = (promise, IsPaid);
    }

    private protected override bool Advance(float delta)
    {
        if (IsDim && !IsNew)
        {
            IsDim = false;
            Repaint();
        }
        return base.Advance(delta) || IsDim;
    }

    private void Press(double time)
    {
        if (!IsNewAt(time))
        {
            if (Placement.IsInteractable)
                Click();
            return;
        }
        _hurriedAt = time;
        // Nobody need wonder why it doesn't sell.
        IsDim |= IsPaid;
        Move();
    }

    private bool IsNewAt(double time) => time < _deafUntil || (IsPaid
        ? Host.Get<Devices>().PausedAt < Math.Max(_deafUntil, _shownAt + ReadTime)
        : time - _shownAt < Insistence * ReadTime && time - Math.Max(_shownAt, _hurriedAt) < ReadTime);
}
