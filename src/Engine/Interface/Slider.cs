/*
 * Turns pointer positions and arrow keys into a number and paints it as a knob on a groove.
 * Pointer, keys and changes of `Max` or `WholeNumbers` all go through the `Value` setter, which
 * alone rounds, limits, repaints and raises `Changed`. `OnDrag` and `Paint` use the same knob
 * travel, the width less one knob, and must change together.
 */
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Engine.Interface;

/// <summary>A slider for a value from 0 to <see cref="Max"/>. With a negative maximum the value is always 0; NaN is ignored.</summary>
public class Slider : Control, IDrag, IDragChoice
{
    private const float KnobWidth = 28;

    private float _value;
    private float _max = 1;
    private bool _whole;

    /// <summary>Called after every change, also by code.</summary>
    public Action<float>? Changed { get; set; }

    public float Value
    {
        get => _value;
        set
        {
            if (float.IsNaN(value))
                return;
            value = MathF.Max(0, MathF.Min(_max, _whole ? MathF.Round(value) : value));
            // Dragging on beyond an end therefore raises nothing.
            if (_value == value)
                return;
            _value = value;
            Repaint();
            Changed.Raise(value);
        }
    }

    public float Max
    {
        get => _max;
        set
        {
            if (float.IsNaN(value))
                return;
            _max = value;
            // The knob moves even if the value stays, as `Part` changes. Assigning the value again
            // then limits it: 8 becomes 5 when the maximum drops from 10 to 5, and `Changed` is
            // raised.
            Repaint();
            Value = _value;
        }
    }

    public bool WholeNumbers
    {
        get => _whole;
        set
        {
            _whole = value;
            Value = _value;
        }
    }

    /// <summary>The value as a share of the maximum, 0 to 1.</summary>
    public float Part => _max > 0 ? _value / _max : 0;

    protected override bool Yields => false;

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        // A press alone already moves the knob to the pointer.
        OnDrag(pointer);
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (!Placement.IsInteractable)
            return;
        var room = Rect.Width - KnobWidth;
        // Puts the knob's centre under the pointer: at width 228, a press 114 from the left gives
        // (114 - 14) / 200, half the maximum. The setter limits presses near the ends.
        if (room > 0)
            Value = Maths.Lerp(0, _max, (Placement.ToLocal(pointer.Position).X - Rect.X - (KnobWidth / 2)) / room);
    }

    public bool WantsDrag(Vector2 way) => MathF.Abs(way.X) >= MathF.Abs(way.Y);

    protected internal override bool PressKey(Key key, KeyModifiers modifiers)
    {
        if (key is not (Key.Left or Key.Right) || !Placement.IsInteractable)
            return false;
        var step = _whole ? 1 : _max / 20;
        // Reads as `(key == Key.Left) != IsMirrored`, so in a mirrored layout the left key raises
        // the value.
        Value += key == Key.Left != Placement.IsMirrored ? -step : step;
        return true;
    }

    protected internal override float MeasureWidth() => 400;

    protected internal override float MeasureHeight(float width) => Look.Touch;

    protected internal override void Paint(Painter painter)
    {
        var rect = Rect;
        var groove = new Rect(rect.X, rect.Centre.Y - 7, rect.Width, 14);
        // Left edge of the knob; the fill below reaches to its centre.
        var knob = rect.X + (Part * (rect.Width - KnobWidth));
        painter.Panel(groove, Look.Bar);
        painter.Panel(groove with { Width = knob - rect.X + (KnobWidth / 2) }, Look.BarFill, Look.Amber);
        var color = IsHeld ? Look.AmberLight : IsHovered ? Color.White : Look.Ink;
        painter.Panel(new(knob, rect.Centre.Y - 22, KnobWidth, 44), Look.Knob, color);
    }
}
