/*
 * Draws a border just outside its own rectangle, as wide as the horizontal part of the effect
 * distance. The panel style is built by the first paint that needs it and kept until the distance
 * changes.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui.Unused;

/// <summary>A coloured outline around its object's content.</summary>
public sealed class OutlineEffect : Widget
{
    private Vector2 _effectDistance = new(2, -2);
    private PanelStyle? _style;

    public Color Color { get; init; } = Look.Amber;

    /// <summary>Offset of the outline to the right and down.</summary>
    public Vector2 EffectDistance
    {
        get => _effectDistance;
        set
        {
            if (_effectDistance == value)
                return;
            _effectDistance = value;
            // The cached style holds the old border width, so the next paint has to build a new
            // one.
            _style = null;
            Repaint();
        }
    }

    protected override void Paint(Painter painter)
    {
        // The sign is dropped: (2, -2) gives a border 2 wide.
        var width = MathF.Abs(_effectDistance.X);
        if (width > 0)
            painter.Panel(Rect.Inset(-width), _style ??= new(Color.Clear) { Cut = Look.Cut, Border = width, BorderColor = Color });
    }
}
