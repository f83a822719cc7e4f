using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Engine.Interface;

/// <summary>A picture, or plain colour without one.</summary>
public class Image(Picture? picture = null) : Widget
{
    public Picture? Picture { get; set => SetMeasured(ref field, value); } = picture;

    /// <summary>Multiplies the picture's colours.</summary>
    public Color Color { get; set => SetPainted(ref field, value); } = Color.White;

    /// <summary>Without colours, as for what is locked.</summary>
    public bool Grey { get; set => SetPainted(ref field, value); }

    /// <summary>The picture fits into the rectangle instead of being stretched.</summary>
    public bool KeepsShape { get; set => SetPainted(ref field, value); } = true;

    /// <summary>It keeps its shape, too, but leaves no edge free: it reaches beyond the rectangle instead.</summary>
    public bool Covers { get; set => SetPainted(ref field, value); }

    public ImageFill Fill { get; set => SetPainted(ref field, value); }

    /// <summary>How much of it shows, from 0 to 1.</summary>
    public float FillAmount { get; set => SetPainted(ref field, Maths.Clamp01(value)); } = 1;

    protected override bool IsSolid => true;

    protected internal override float MeasureWidth() => Picture?.Width ?? 100;

    protected internal override float MeasureHeight(float width) => Picture == null ? 100 : width * Picture.Height / Picture.Width;

    protected internal override void Paint(Painter painter) =>
        painter.Picture(FitPicture(Rect), Picture, Color, Grey, Fill, FillAmount);

    /// <summary>Where the picture lies within a rectangle.</summary>
    public Rect FitPicture(Rect rect)
    {
        if (Picture == null || !KeepsShape)
            return rect;
        var (wide, high) = (rect.Width / Picture.Width, rect.Height / Picture.Height);
        var scale = Covers ? MathF.Max(wide, high) : MathF.Min(wide, high);
        var size = new Vector2(Picture.Width, Picture.Height) * scale;
        return Rect.Between(rect.Centre - (size / 2), rect.Centre + (size / 2));
    }
}
