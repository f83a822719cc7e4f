using System.Runtime.InteropServices;
using HarfBuzzSharp;
using SkiaSharp;

namespace Duskroll.Engine.Text;

/// <summary>A font in one weight, ready for shaping and drawing. Missing weights are emulated by thicker strokes.</summary>
internal sealed class FontFace : IDisposable
{
    private readonly Face _face;
    private readonly SKFont _measure;

    public FontFace(SKTypeface typeface, int number, float extraBold)
    {
        Typeface = typeface;
        Number = number;
        ExtraBold = extraBold;
        UnitsPerEm = Math.Max(1, typeface.UnitsPerEm);
        _face = new Face(GetTable) { UnitsPerEm = UnitsPerEm };
        Font = new Font(_face);
        Font.SetScale(UnitsPerEm, UnitsPerEm);
        Font.SetFunctionsOpenType();
        _measure = new SKFont(typeface, UnitsPerEm);
        _measure.GetFontMetrics(out var metrics);
        Ascent = -metrics.Ascent / UnitsPerEm;
        Descent = metrics.Descent / UnitsPerEm;
    }

    public SKTypeface Typeface { get; }

    /// <summary>Number of this face within the run.</summary>
    public int Number { get; }

    /// <summary>Stroke thickening relative to the font size.</summary>
    public float ExtraBold { get; }

    public int UnitsPerEm { get; }

    public Font Font { get; }

    /// <summary>Height above the baseline relative to the font size.</summary>
    public float Ascent { get; }

    public float Descent { get; }

    public bool Has(int codepoint) => _measure.ContainsGlyph(codepoint);

    public void Dispose()
    {
        _measure.Dispose();
        Font.Dispose();
        _face.Dispose();
    }

    private Blob GetTable(Face face, Tag tag)
    {
        var data = Typeface.TryGetTableData(tag, out var table) ? table : [];
        unsafe
        {
            var memory = NativeMemory.Alloc((nuint)Math.Max(1, data.Length));
            data.CopyTo(new Span<byte>(memory, data.Length));
            return new Blob((nint)memory, data.Length, MemoryMode.ReadOnly, () => NativeMemory.Free(memory));
        }
    }
}
