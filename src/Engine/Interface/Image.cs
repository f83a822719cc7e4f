using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Engine.Interface;

/// A picture, or plain colour without one.
public class Image : Widget
{
    private Picture? _picture;
    private Color _color = Color.White;
    private bool _grey;
    private bool _keepsShape = true;
    private ImageFill _fill;
    private float _amount = 1;

    public Image(Picture? picture = null)
    {
        _picture = picture;
        StopsPointer = true;
    }

    public Picture? Picture
    {
        get => _picture;
        set
        {
            if (Equals(_picture, value))
                return;
            _picture = value;
            ContentChanged();
        }
    }

    /// Multiplies the picture's colours.
    public Color Color
    {
        get => _color;
        set
        {
            if (_color == value)
                return;
            _color = value;
            Repaint();
        }
    }

    /// Without colours, as for what is locked.
    public bool Grey
    {
        get => _grey;
        set
        {
            if (_grey == value)
                return;
            _grey = value;
            Repaint();
        }
    }

    /// The picture fits into the rectangle instead of being stretched.
    public bool KeepsShape
    {
        get => _keepsShape;
        set
        {
            _keepsShape = value;
            Repaint();
        }
    }

    public ImageFill Fill
    {
        get => _fill;
        set
        {
            _fill = value;
            Repaint();
        }
    }

    /// How much of it shows, from 0 to 1.
    public float FillAmount
    {
        get => _amount;
        set
        {
            value = Maths.Clamp01(value);
            if (_amount == value)
                return;
            _amount = value;
            Repaint();
        }
    }

    protected internal override float MeasureWidth() => _picture?.Width ?? 100;

    protected internal override float MeasureHeight(float width) => _picture == null ? 100 : width * _picture.Height / _picture.Width;

    protected internal override void Paint(Painter painter) =>
        painter.Picture(FitPicture(Rect), _picture, _color, _grey, _fill, _amount);

    private Rect FitPicture(Rect rect)
    {
        if (_picture == null || !_keepsShape)
            return rect;
        var scale = MathF.Min(rect.Width / _picture.Width, rect.Height / _picture.Height);
        var size = new Vector2(_picture.Width, _picture.Height) * scale;
        return Rect.Between(rect.Centre - (size / 2), rect.Centre + (size / 2));
    }
}
