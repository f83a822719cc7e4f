using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Engine.Interface;

/// <summary>A picture, or a plain colour if there is none.</summary>
public class Image(Picture? picture = null) : Widget
{
    public Picture? Picture { get; set => SetMeasured(ref field, value); } = picture;

    /// <summary>Tint: multiplies the picture's colours.</summary>
    public Color Color { get; set => SetPainted(ref field, value); } = Color.White;

    /// <summary>Shows the picture in greyscale, as for locked items.</summary>
    public bool Grey { get; set => SetPainted(ref field, value); }

    /// <summary>Whether the picture keeps its aspect ratio; otherwise it is stretched.</summary>
    public bool KeepsShape { get; set => SetPainted(ref field, value); } = true;

    /// <summary>With <see cref="KeepsShape"/>, fills the whole rectangle and extends beyond it, instead of fitting inside.</summary>
    public bool Covers { get; set => SetPainted(ref field, value); }

    public ImageFill Fill { get; set => SetPainted(ref field, value); }

    /// <summary>Visible share of the picture, 0 to 1, in the direction of <see cref="Fill"/>.</summary>
    public float FillAmount { get; set => SetPainted(ref field, Maths.Clamp01(value)); } = 1;

    protected override bool IsSolid => true;

    protected internal override float MeasureWidth() => Picture?.Width ?? 100;

    protected internal override float MeasureHeight(float width) => Picture == null ? 100 : width * Picture.Height / Picture.Width;

    protected internal override void Paint(Painter painter) =>
        painter.Picture(FitPicture(Rect), Picture, Color, Grey, Fill, FillAmount);

    /// <summary>The picture's rectangle when it is fitted into another one.</summary>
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
