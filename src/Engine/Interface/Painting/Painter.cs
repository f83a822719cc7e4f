namespace Duskroll.Engine.Interface.Painting;

/// <summary>Draws the widgets of a canvas. Positions are relative to the widget's pivot, in canvas units. Edges are anti-aliased; those of
/// unrotated shapes are snapped to whole pixels.</summary>
public sealed partial class Painter
{
    private readonly Atlas _atlas;
    private CanvasPainting _painting = null!;
    private PaintPage _page = null!;
    private PixelRect _clip;
    private int _batchStart;

    private Matrix3x2 _toPixels = Matrix3x2.Identity;

    /// <summary>Like <see cref="_toPixels"/>, but counted from the right for mirrored widgets.</summary>
    private Matrix3x2 _toGrid = Matrix3x2.Identity;
    private float _scale = 1;
    private bool _upright = true;
    private bool _mirrored;

    internal Painter(Atlas atlas) => _atlas = atlas;

    /// <summary>Window pixels per unit of the current widget.</summary>
    public float PixelsPerUnit => _scale;

    /// <summary>Opacity of everything that is painted.</summary>
    internal float Alpha { get; set; }

    internal bool Grey { get; set; }

    /// <summary>Scale at which glyphs are rendered; it stays constant while a widget grows or shrinks.</summary>
    internal float GlyphScale { get; set; }

    /// <summary>Additional scaling around a point of the window, as for a pressed button.</summary>
    internal Matrix3x2 Squeeze { get; set; } = Matrix3x2.Identity;

    internal void Begin(CanvasPainting painting, PixelRect window)
    {
        _painting = painting;
        _painting.Begin();
        _page = _atlas.First;
        _clip = window;
        _batchStart = 0;
        Alpha = 1;
        Grey = false;
        Squeeze = Matrix3x2.Identity;
    }

    internal void End() => CloseBatch();

    /// <summary>Number of vertices and indices so far.</summary>
    internal (int Vertices, int Indices) Progress => (_painting.VertexCount, _painting.IndexCount);

    /// <summary>Removes what was painted since <paramref name="start"/> if all of it is outside the window or the clip: hidden panels far
    /// off the screen would otherwise be drawn each frame.</summary>
    internal void DiscardIfUnseen((int Vertices, int Indices) start)
    {
        if (_painting.VertexCount == start.Vertices || _batchStart > start.Indices)
            return;
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (ref readonly var vertex in _painting.Vertices[start.Vertices..])
            (min, max) = (Vector2.Min(min, vertex.Position), Vector2.Max(max, vertex.Position));
        if (max.X <= _clip.X || max.Y <= _clip.Y || min.X >= _clip.Right || min.Y >= _clip.Top)
            _painting.Truncate(start.Vertices, start.Indices);
    }

    internal PixelRect Clip
    {
        get => _clip;
        set
        {
            if (_clip == value)
                return;
            CloseBatch();
            _clip = value;
        }
    }

    /// <summary>Restricts painting to a rectangle of the widget.</summary>
    internal void ClipTo(Rect rect)
    {
        var pixels = ToPixels(rect);
        if (_upright)
            Clip = Clip.Intersect(new((int)(_mirrored ? -pixels.Right : pixels.X), (int)pixels.Y, (int)pixels.Width, (int)pixels.Height));
    }

    /// <summary>Selects the widget to paint. In a mirrored one shapes are mirrored, while texts and pictures only change their
    /// position.</summary>
    internal void Move(in Matrix4x4 world, bool mirrored)
    {
        _mirrored = mirrored;
        _toPixels = new Matrix3x2(world.M11, world.M12, world.M21, world.M22, world.M41, world.M42) * Squeeze;
        _scale = MathF.Sqrt(MathF.Abs(_toPixels.GetDeterminant()));
        _toGrid = mirrored ? _toPixels * Matrix3x2.CreateScale(-1, 1) : _toPixels;
        _upright = _toGrid is { M11: > 0, M22: > 0 } && MathF.Abs(_toPixels.M12) < 1e-4f && MathF.Abs(_toPixels.M21) < 1e-4f;
    }

    internal void AddGuest(ICanvasGuest guest)
    {
        CloseBatch();
        _painting.AddBatch(new(null, _clip, 0, 0, guest, Alpha));
    }

    private void CloseBatch()
    {
        if (_painting.IndexCount > _batchStart)
            _painting.AddBatch(new(_page, _clip, _batchStart, _painting.IndexCount - _batchStart));
        _batchStart = _painting.IndexCount;
    }

    private void Use(PaintPage page)
    {
        if (_page == page)
            return;
        CloseBatch();
        _page = page;
    }

    private uint Pack(Color color)
    {
        if (Grey)
        {
            var light = (color.R * 0.3f) + (color.G * 0.59f) + (color.B * 0.11f);
            color = new(light, light, light, color.A);
        }
        return color.Fade(color.A * Alpha).Premultiplied;
    }

    /// <summary>Converts to pixels, snapped to whole ones for unrotated shapes. For rotated shapes, only scales; <see cref="Place"/>
    /// rotates the result.</summary>
    private Rect ToPixels(Rect rect)
    {
        if (!_upright)
            return new(rect.X * _scale, rect.Y * _scale, rect.Width * _scale, rect.Height * _scale);
        var min = Vector2.Transform(rect.Min, _toGrid);
        var max = Vector2.Transform(rect.Max, _toGrid);
        var (left, bottom) = (MathF.Round(min.X), MathF.Round(min.Y));
        return new(
            left,
            bottom,
            rect.Width > 0 ? MathF.Max(1, MathF.Round(max.X) - left) : 0,
            rect.Height > 0 ? MathF.Max(1, MathF.Round(max.Y) - bottom) : 0);
    }

    private Vector2 Place(Vector2 point) =>
        !_upright ? Vector2.Transform(point / _scale, _toPixels) : _mirrored ? new(-point.X, point.Y) : point;
}
