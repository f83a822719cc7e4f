using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui.Widgets;

/// <summary>Progress bar that highlights a gain in green or a loss in red, with an optional mark.</summary>
public sealed class Meter : Widget
{
    private const float GrowTime = 0.6f;

    private static readonly PanelStyle _groove = new(Look.Groove) { Radius = 8 };
    private static readonly PanelStyle _amber = new(Look.AmberLight, Look.AmberDark) { Radius = 8 };
    private static readonly PanelStyle _fill = new(Engine.Values.Color.White) { Radius = 8 };

    private float _shown;
    private float _shownGain;

    /// <summary>Progress from 0 to 1, without the gain.</summary>
    public float Value { get; set => Set(ref field, Maths.Clamp01(value)); }

    /// <summary>Change that is shown after the value; negative for a loss.</summary>
    public float Gain { get; set => Set(ref field, value); }

    /// <summary>Position of the mark from 0 to 1; negative hides it.</summary>
    public float Mark { get; set => SetPainted(ref field, value); } = -1;

    /// <summary>Colour of the bar; amber by default.</summary>
    public Color? Color { get; set => SetPainted(ref field, value); }

    /// <summary>Sets the value without animation.</summary>
    public void Jump(float value)
    {
        Value = value;
        (_shown, _shownGain) = (Value, Gain);
        Repaint();
    }

    protected override float MeasureWidth() => 300;

    protected override float MeasureHeight(float width) => 14;

    protected override void OnEnabled() => (_shown, _shownGain) = (Value, Gain);

    protected override void OnFrame()
    {
        if (_shown == Value && _shownGain == Gain)
            return;
        var step = Clock.UnscaledDelta / GrowTime;
        _shown = Maths.MoveTowards(_shown, Value, step);
        if (_shown == Value)
            _shownGain = Maths.MoveTowards(_shownGain, Gain, step);
        Repaint();
    }

    protected override void Paint(Painter painter)
    {
        var (low, high) = (_shown + MathF.Min(0, _shownGain), Maths.Clamp01(_shown + MathF.Max(0, _shownGain)));
        painter.Panel(Rect, _groove);
        if (high > low)
            painter.Panel(Rect with { Width = Rect.Width * high }, _fill, _shownGain > 0 ? Look.Good : Look.Bad);
        if (low > 0)
            painter.Panel(
                Rect with { Width = MathF.Max(Rect.Height, Rect.Width * low) },
                Color == null ? _amber : _fill, Color ?? Engine.Values.Color.White);
        if (Mark >= 0)
            painter.Fill(new(Rect.X + (Rect.Width * Mark) - 1.5f, Rect.Y - 6, 3, Rect.Height + 12), Look.Ink);
    }

    private void Set(ref float part, float value)
    {
        SetPainted(ref part, value);
        if (!ActiveInScene)
            (_shown, _shownGain) = (Value, Gain);
    }
}
