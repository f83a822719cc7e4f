using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Engine.Interface;

/// <summary>A filled shape, which stops the pointer.</summary>
public class Panel(PanelStyle style) : Widget
{
    public Panel() : this(Look.Plate)
    {
    }

    public PanelStyle Style { get; set => SetPainted(ref field, value); } = style;

    /// <summary>Multiplies all colours of the style.</summary>
    public Color Tint { get; set => SetPainted(ref field, value); } = Color.White;

    protected override bool IsSolid => true;

    protected internal override void Paint(Painter painter) => painter.Panel(Rect, Style, Tint);
}
