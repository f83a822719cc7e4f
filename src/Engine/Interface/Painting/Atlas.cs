using Duskroll.Engine.Text;
using SkiaSharp;

namespace Duskroll.Engine.Interface.Painting;

/// <summary>Texture atlas with the visible glyphs and pictures. Each is rendered once at the exact size in which it is shown; photographs
/// in a size close to it.</summary>
internal sealed class Atlas : IDisposable
{
    private const int PageWidth = 2048;

    /// <summary>Enough for a battle, and for many windows at home: rebuilding the atlas interrupts the game.</summary>
    private const int PageHeight = 4096;

    /// <summary>Pictures with more pixels get a page of their own, since they would soon fill the shared ones.</summary>
    private const int LargePicture = 256 * 256;
    private const int MaxLargePixels = 24 << 20;

    private readonly List<Sheet> _sheets = [];
    private readonly Dictionary<GlyphKey, AtlasSpot> _glyphs = [];
    private readonly Dictionary<PictureKey, AtlasSpot> _pictures = [];
    private int _largePixels;
    private SKBitmap _board = MakeBoard(256, 256);

    /// <summary>The default page for plain colours.</summary>
    public PaintPage First => (_sheets.Count > 0 ? _sheets[0] : AddSheet(PageWidth, PageHeight)).Page;

    public void Dispose() => _board.Dispose();

    /// <summary>A glyph whose origin is offset by <paramref name="part"/> of a pixel; with an <paramref name="outline"/>, only
    /// that.</summary>
    public AtlasSpot GetGlyph(FontFace face, ushort glyph, float pixels, float part, float outline)
    {
        var key = new GlyphKey(face.Number, glyph, (int)((pixels * 8) + 0.5f), (byte)(part * 4), (byte)Math.Min(255, outline * 8));
        return _glyphs.TryGetValue(key, out var spot) ? spot : _glyphs[key] = DrawGlyph(face, key);
    }

    /// <summary>A picture rendered for this size in pixels.</summary>
    public AtlasSpot GetPicture(PictureDrawing picture, int width, int height, bool grey)
    {
        (width, height) = picture.Fit(width, height);
        var key = new PictureKey(picture, width, height, grey);
        if (_pictures.TryGetValue(key, out var spot))
            return spot;
        var canvas = Prepare(width + 2, height + 2);
        canvas.Translate(1, 1);
        canvas.ClipRect(new SKRect(0, 0, width, height));
        picture.Draw(canvas, width, height, grey);
        canvas.Dispose();
        return _pictures[key] = Store(width, height, default, true);
    }

    /// <summary>True when it should be cleared, since most of its content is no longer visible: further pages cost draw calls, and large
    /// pictures memory.</summary>
    public bool IsLarge => _sheets.Count > 1 || _largePixels > MaxLargePixels;

    /// <summary>Removes everything. All canvases must be repainted afterwards.</summary>
    public void Clear()
    {
        _glyphs.Clear();
        _pictures.Clear();
        _largePixels = 0;
        _sheets.Clear();
    }

    private AtlasSpot DrawGlyph(FontFace face, GlyphKey key)
    {
        var pixels = key.Size / 8f;
        using var font = new SKFont(face.Typeface, pixels) { Hinting = SKFontHinting.None, Subpixel = true, LinearMetrics = true };
        using var path = font.GetGlyphPath(key.Glyph);
        if (path == null)
            return DrawColoredGlyph(font, key);
        if (path.IsEmpty)
            return new(First, 0, 0, 0, 0);
        var thick = face.ExtraBold * pixels;
        var outline = key.Outline / 8f;
        var spread = (thick / 2) + outline;
        var bounds = path.Bounds;
        bounds.Inflate(spread, spread);
        bounds.Offset((key.Part / 4f) + (thick / 2), 0);
        var (left, top) = ((int)MathF.Floor(bounds.Left), (int)MathF.Floor(bounds.Top));
        var (width, height) = ((int)MathF.Ceiling(bounds.Right) - left, (int)MathF.Ceiling(bounds.Bottom) - top);
        var canvas = Prepare(width + 2, height + 2);
        canvas.Translate(1 - left + (key.Part / 4f) + (thick / 2), 1 - top);
        using var paint = new SKPaint { IsAntialias = true, Color = SKColors.White, StrokeJoin = SKStrokeJoin.Round };
        if (spread > 0)
            (paint.Style, paint.StrokeWidth) = (SKPaintStyle.StrokeAndFill, spread * 2);
        canvas.DrawPath(path, paint);
        canvas.Dispose();
        return Store(width, height, new(left, top), false);
    }

    /// <summary>Renders a glyph with colours of its own, such as an emoji.</summary>
    private AtlasSpot DrawColoredGlyph(SKFont font, GlyphKey key)
    {
        ReadOnlySpan<ushort> glyphs = [key.Glyph];
        font.MeasureText(glyphs, out var bounds);
        if (bounds.IsEmpty || key.Outline > 0)
            return new(First, 0, 0, 0, 0);
        var (left, top) = ((int)MathF.Floor(bounds.Left), (int)MathF.Floor(bounds.Top));
        var (width, height) = ((int)MathF.Ceiling(bounds.Right) - left, (int)MathF.Ceiling(bounds.Bottom) - top);
        var canvas = Prepare(width + 2, height + 2);
        using var builder = new SKTextBlobBuilder();
        builder.AddRun(glyphs, font);
        using var blob = builder.Build();
        using var paint = new SKPaint { IsAntialias = true, Color = SKColors.White };
        canvas.DrawText(blob, 1 - left, 1 - top, paint);
        canvas.Dispose();
        return Store(width, height, new(left, top), true);
    }

    private SKCanvas Prepare(int width, int height)
    {
        if (_board.Width < width || _board.Height < height)
        {
            var larger = MakeBoard(Math.Max(_board.Width, width), Math.Max(_board.Height, height));
            _board.Dispose();
            _board = larger;
        }
        var canvas = new SKCanvas(_board);
        canvas.ClipRect(new SKRect(0, 0, width, height));
        canvas.Clear();
        return canvas;
    }

    /// <summary>Copies the scratch bitmap's content, which has a transparent border of one pixel, to a free area.</summary>
    private AtlasSpot Store(int width, int height, Vector2 offset, bool colored)
    {
        var (w, h) = (width + 2, height + 2);
        if (width * height >= LargePicture)
            return WriteApart();
        foreach (var sheet in _sheets)
        {
            if (sheet.Find(w, h) is { } place)
                return Write(sheet, place);
        }
        var added = AddSheet(Math.Max(PageWidth, w), Math.Max(PageHeight, h + Sheet.Margin));
        return Write(added, added.Find(w, h)!.Value);

        AtlasSpot WriteApart()
        {
            _largePixels += width * height;
            var own = new Sheet(new PaintPage(w, h + Sheet.Margin));
            var spot = Write(own, own.Find(w, h)!.Value);
            // Frees the large scratch bitmap, which most pictures don't need.
            _board.Dispose();
            _board = MakeBoard(256, 256);
            return spot;
        }

        AtlasSpot Write(Sheet sheet, (int X, int Y) place)
        {
            sheet.Page.Write(place.X, place.Y, w, h, _board.GetPixelSpan(), _board.RowBytes);
            return new(sheet.Page, place.X + 1, place.Y + 1, width, height, offset, colored);
        }
    }

    private static SKBitmap MakeBoard(int width, int height) => new(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);

    private Sheet AddSheet(int width, int height)
    {
        var sheet = new Sheet(new PaintPage(width, height));
        _sheets.Add(sheet);
        return sheet;
    }

    private readonly record struct GlyphKey(int Face, ushort Glyph, int Size, byte Part, byte Outline);

    private readonly record struct PictureKey(PictureDrawing Picture, int Width, int Height, bool Grey);

    /// <summary>A page with its free space, which is allocated in shelves. When the page is full, the free ends of high shelves are
    /// divided into lower ones.</summary>
    private sealed class Sheet
    {
        public const int Margin = 4;

        private readonly List<Shelf> _shelves = [];
        private int _top = Margin;

        public Sheet(PaintPage page)
        {
            Page = page;
            // The white area that plain colours use as their texture.
            Span<byte> white = stackalloc byte[Margin * 4 * Margin];
            white.Fill(255);
            page.Write(0, 0, Margin, Margin, white, Margin * 4);
        }

        public PaintPage Page { get; }

        public (int X, int Y)? Find(int width, int height)
        {
            if (width > Page.Width)
                return null;
            var best = FindShelf(width, height, height + (height / 2) + 4);
            if (best < 0 && _top + height > Page.Height)
                best = Divide(FindShelf(width, height, int.MaxValue), height);
            if (best < 0)
            {
                if (_top + height > Page.Height)
                    return null;
                best = _shelves.Count;
                _shelves.Add(new(0, _top, Page.Width, height));
                _top += height;
            }
            var found = _shelves[best];
            _shelves[best] = found with { X = found.X + width, Width = found.Width - width };
            return (found.X, found.Y);
        }

        /// <summary>Returns the lowest shelf with enough room, or -1.</summary>
        private int FindShelf(int width, int height, int highest)
        {
            var best = -1;
            for (var i = 0; i < _shelves.Count; i++)
            {
                var shelf = _shelves[i];
                if (shelf.Height >= height && shelf.Height <= highest && shelf.Width >= width
                    && (best < 0 || shelf.Height < _shelves[best].Height))
                {
                    best = i;
                }
            }
            return best;
        }

        /// <summary>Lowers a shelf to this height, and makes another one of the rest.</summary>
        private int Divide(int index, int height)
        {
            if (index < 0)
                return index;
            var shelf = _shelves[index];
            _shelves[index] = shelf with { Height = height };
            _shelves.Add(shelf with { Y = shelf.Y + height, Height = shelf.Height - height });
            return index;
        }

        /// <summary>The free end of a row.</summary>
        private readonly record struct Shelf(int X, int Y, int Width, int Height);
    }
}
