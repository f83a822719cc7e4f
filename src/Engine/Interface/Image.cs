using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Engine.Interface;

/// A picture, or plain colour without one.
public class Image(Picture? picture = null) : Widget
{
    public Picture? Picture { get; set => SetMeasured(ref field, value); } = picture;

    /// Multiplies the picture's colours.
    public Color Color { get; set => SetPainted(ref field, value); } = Color.White;

    /// Without colours, as for what is locked.
    public bool Grey { get; set => SetPainted(ref field, value); }

    /// The picture fits into the rectangle instead of being stretched.
    public bool KeepsShape { get; set => SetPainted(ref field, value); } = true;

    public ImageFill Fill { get; set => SetPainted(ref field, value); }

    /// How much of it shows, from 0 to 1.
    public float FillAmount { get; set => SetPainted(ref field, Maths.Clamp01(value)); } = 1;

    protected override bool IsSolid => true;

    protected internal override float MeasureWidth() => Picture?.Width ?? 100;

    protected internal override float MeasureHeight(float width) => Picture == null ? 100 : width * Picture.Height / Picture.Width;

    protected internal override void Paint(Painter painter) =>
        painter.Picture(FitPicture(Rect), Picture, Color, Grey, Fill, FillAmount);

    /// Where the picture lies within a rectangle.
    public Rect FitPicture(Rect rect)
    {
        if (Picture == null || !KeepsShape)
            return rect;
        var scale = MathF.Min(rect.Width / Picture.Width, rect.Height / Picture.Height);
        var size = new Vector2(Picture.Width, Picture.Height) * scale;
        return Rect.Between(rect.Centre - (size / 2), rect.Centre + (size / 2));
    }
}
