/*
 * Draws a two-state switch whose knob slides between its ends. A click or a submit flips IsOn, and
 * its setter either hands the toggle to the display's Move or, while inactive, sets the knob at
 * once. Advance then shifts the knob towards the end that matches the state and reports whether it
 * still has to travel.
 */
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Engine.Interface;

/// <summary>An on/off switch with a label.</summary>
public class Toggle : Control, IPointerClick, IMoving
{
    private const float SwitchWidth = 92;
    private const float SwitchHeight = 48;
    private const float Gap = 20;
    private const float SlideTime = 0.12f;

    private readonly Label? _label;
    private bool _isOn;
    /// <summary>
    /// Knob position from 0 (off) to 1 (on); lags behind _isOn during a slide.
    /// </summary>
    private float _knob;

    public Toggle(string text = "")
    {
        if (text.Length == 0)
            return;
        _label = new Label(text, Look.Body) { Anchor = Anchor.Fill, Margins = new(SwitchWidth + Gap, 0, 0, 0), Align = Anchor.Left };
        Object.AddChild(_label.Object);
    }

    /// <summary>Called after every change, also by code.</summary>
    public Action<bool>? Changed { get; set; }

    public bool IsOn
    {
        get => _isOn;
        set
        {
            // Stops a Changed handler that writes the same value back from causing another round.
            if (_isOn == value)
                return;
            _isOn = value;
            if (ActiveInScene)
                Host.Get<Display>().Move(this);
            else
                _knob = value ? 1 : 0;
            Repaint();
            Changed.Raise(value);
        }
    }

    protected override bool Yields => false;

    public void OnPointerClick(PointerEvent pointer) => Submit();

    protected internal override void Submit()
    {
        if (!Placement.IsInteractable)
            return;
        Host.Get<Display>().RaiseUsed(this);
        IsOn = !IsOn;
    }

    protected internal override float MeasureWidth() => SwitchWidth + (_label == null ? 0 : Gap + _label.MeasureWidth());

    protected internal override float MeasureHeight(float width) => Look.Touch;

    protected internal override void Paint(Painter painter)
    {
        var rect = new Rect(Rect.X, Rect.Centre.Y - (SwitchHeight / 2), SwitchWidth, SwitchHeight);
        painter.Panel(rect, IsHovered ? Look.HoveredField : Look.Field);
        // The knob is 34 wide and travels 46: its left edge goes from 6 to 52, which leaves a
        // margin of 6 at both ends of the 92.
        var knob = rect.Inset(6) with { X = rect.X + 6 + (_knob * (SwitchWidth / 2)), Width = (SwitchWidth / 2) - 12 };
        painter.Panel(knob, Look.Knob, Color.Lerp(Look.Muted, Look.Amber, _knob));
    }

    bool IMoving.Advance(float delta)
    {
        _knob = Maths.MoveTowards(_knob, _isOn ? 1 : 0, delta / SlideTime);
        Repaint();
        return _knob != (_isOn ? 1 : 0);
    }

    /// <summary>
    /// Drops any slide that was cut short while the toggle was disabled.
    /// </summary>
    protected override void OnEnabled() => _knob = _isOn ? 1 : 0;
}
