using System.Runtime.InteropServices;

namespace Duskroll.Engine.Text;

/// <summary>A shaped text, broken into lines for a width. Shaping happens once; breaking it for another width is cheap.</summary>
internal sealed class TextLayout
{
    private const float Lift = 0.1f;

    /// <summary>Arabic letters reach further up and down than others: closer lines would touch.</summary>
    private const float ClosestArabicLines = 1.15f;

    private readonly List<TextGlyph> _placed = [];
    private readonly List<TextLine> _lines = [];
    private readonly List<int> _order = [];
    private bool _mirrored;
    private bool _isArabic;
    private float[] _advances = [];
    private Vector2[] _extents = [];

    /// <summary>The letters without markup.</summary>
    public string Text { get; set; } = "";

    public List<TextRun> Runs { get; } = [];

    public List<ShapedGlyph> Glyphs { get; } = [];

    public ReadOnlySpan<TextGlyph> Placed => CollectionsMarshal.AsSpan(_placed);

    public ReadOnlySpan<TextLine> Lines => CollectionsMarshal.AsSpan(_lines);

    public float Width { get; private set; }

    public float Height { get; private set; }

    /// <summary>What is added after each letter. Arabic ones hold on to each other, and would be torn apart.</summary>
    public float Spacing { get; private set; }

    /// <summary>A word was wider than a line.</summary>
    public bool BreaksWords { get; private set; }

    public void Shape(TextShaper shaper, string text, TextStyle style, bool markup)
    {
        _isArabic = text.AsSpan().ContainsAnyInRange('\u0600', '\u06FF');
        Spacing = _isArabic ? 0 : style.Spacing;
        shaper.Shape(this, text, style, markup);
        if (_advances.Length < Text.Length + 1)
        {
            _advances = new float[Text.Length + 16];
            _extents = new Vector2[Text.Length + 16];
        }
        Array.Clear(_advances, 0, Text.Length + 1);
        foreach (var glyph in Glyphs)
            _advances[glyph.Letter] += glyph.Advance;
    }

    /// <summary>Breaks the text into lines no wider than this. For a text that is edited, white space at a line's end counts.
    /// In a mirrored one places are told as the mirror shows them.</summary>
    public void Arrange(float width, TextStyle style, FontFace face, bool edited = false, bool mirrored = false)
    {
        _mirrored = mirrored;
        _placed.Clear();
        _lines.Clear();
        Width = Height = 0;
        BreaksWords = false;
        var start = 0;
        while (start <= Text.Length)
        {
            var paragraphEnd = Text.IndexOf('\n', start);
            if (paragraphEnd < 0)
                paragraphEnd = Text.Length;
            do
            {
                var end = FindLineEnd(start, paragraphEnd, width + Spacing, edited);
                AddLine(start, end, style, edited);
                start = end;
            }
            while (start < paragraphEnd);
            start = paragraphEnd + 1;
        }
        Place(width, style, face);
    }

    /// <summary>The caret before the letter at this place, or after the last one.</summary>
    public (float X, int Line) GetCaret(int at)
    {
        var line = 0;
        while (line < _lines.Count - 1 && at >= _lines[line + 1].Start)
            line++;
        var here = _lines[line];
        if (here.Start == here.End)
            return (_extents[here.Start].X, line);
        return at < here.End ? (Edge(at, leading: true), line) : (Edge(here.End - 1, leading: false), line);
    }

    /// <summary>Where a letter begins and ends, from the left.</summary>
    public Vector2 GetExtent(int letter) => _extents[letter];

    /// <summary>The place between two letters that is nearest to a point, from the upper left corner.</summary>
    public int GetIndex(Vector2 point)
    {
        var line = 0;
        while (line < _lines.Count - 1 && point.Y >= _lines[line].Top + _lines[line].Height)
            line++;
        var here = _lines[line];
        var (best, distance) = (here.Start, float.PositiveInfinity);
        for (var at = here.Start; at <= here.End; at++)
        {
            if (at > here.Start && at < here.End && (char.IsLowSurrogate(Text[at]) || _advances[at] == 0))
                continue;
            var x = at < here.End ? Edge(at, leading: true) : here.End > here.Start ? Edge(here.End - 1, leading: false) : _extents[at].X;
            if (MathF.Abs(x - point.X) < distance)
                (best, distance) = (at, MathF.Abs(x - point.X));
        }
        return best;
    }

    private float Edge(int letter, bool leading)
    {
        var extent = _extents[letter];
        return (LevelAt(letter) & 1) == 1 == leading != _mirrored ? extent.Y : extent.X;
    }

    private byte LevelAt(int letter)
    {
        foreach (var run in Runs)
        {
            if (letter >= run.Start && letter < run.End)
                return run.Level;
        }
        return 0;
    }

    private int FindLineEnd(int start, int end, float width, bool edited)
    {
        var (used, chance) = (0f, -1);
        for (var at = start; at < end; at++)
        {
            if (at > start && LineBreaks.IsAllowed(Text, at) && (edited || !LineBreaks.IsLastSign(Text.AsSpan(at))))
                chance = at;
            used += _advances[at];
            if (used <= width + 0.01f || LineBreaks.IsSpace(Text[at]))
                continue;
            if (chance > start)
                return chance;
            // A word wider than the line is broken where it must be, but never inside a letter.
            var cut = at;
            while (cut > start && (_advances[cut] == 0 || char.IsLowSurrogate(Text[cut])))
                cut--;
            if (cut > start)
            {
                BreaksWords = true;
                return cut;
            }
        }
        return end;
    }

    private void AddLine(int start, int end, TextStyle style, bool edited)
    {
        var visible = end;
        while (!edited && visible > start && LineBreaks.IsSpace(Text[visible - 1]))
            visible--;
        var width = 0f;
        for (var at = start; at < visible; at++)
            width += _advances[at];
        // The space after the last letter belongs to none.
        if (width > 0)
            width -= Spacing;
        var size = start == end ? style.Size : 0;
        foreach (var run in Runs)
        {
            if (run.Start < end && run.End > start)
                size = MathF.Max(size, run.Size);
        }
        _lines.Add(new(start, end, visible, width, Height, size * GetLineHeight(style)));
        Width = MathF.Max(Width, width);
        Height += size * GetLineHeight(style);
    }

    private float GetLineHeight(TextStyle style) => _isArabic ? MathF.Max(style.LineHeight, ClosestArabicLines) : style.LineHeight;

    private void Place(float width, TextStyle style, FontFace face)
    {
        var room = float.IsFinite(width) ? width : Width;
        foreach (var line in _lines)
        {
            var x = style.Align switch
            {
                TextAlign.Centre => (room - line.Width) / 2,
                TextAlign.Right => room - line.Width,
                _ => 0,
            };
            var size = line.Height / GetLineHeight(style);
            // Where capitals stand, other letters that reach below the line are lifted.
            var lift = style.Capitals && HasLowLetters(line) ? size * Lift : 0;
            var baseLine = line.Top + ((line.Height - ((face.Ascent + face.Descent) * size)) / 2) + (face.Ascent * size) - lift;
            var middle = x + (line.Width / 2);
            _extents[line.Start] = new(_mirrored ? (2 * middle) - x : x);
            OrderRuns(line);
            foreach (var index in _order)
                x = PlaceRun(Runs[index], line, x, baseLine, middle);
        }
    }

    private bool HasLowLetters(TextLine line)
    {
        foreach (var run in Runs)
        {
            if ((run.Level & 1) == 1 && run.Start < line.End && run.End > line.Start)
                return true;
        }
        return false;
    }

    private float PlaceRun(TextRun run, TextLine line, float x, float baseLine, float middle)
    {
        var glyphs = CollectionsMarshal.AsSpan(Glyphs).Slice(run.FirstGlyph, run.GlyphCount);
        for (var i = 0; i < glyphs.Length; i++)
        {
            var glyph = glyphs[i];
            if (glyph.Letter < line.Start || glyph.Letter >= line.VisibleEnd)
                continue;
            _placed.Add(new(run.Face, glyph.Glyph, new(x + glyph.Shift.X, baseLine + glyph.Shift.Y), run.Size, run.Color, middle));
            if (glyph.Advance != 0)
                SetExtents(run, glyph, x, middle);
            x += glyph.Advance;
        }
        return x;
    }

    /// <summary>Spreads a glyph's width over the letters it stands for.</summary>
    private void SetExtents(TextRun run, ShapedGlyph glyph, float x, float middle)
    {
        var count = 1;
        while (glyph.Letter + count < run.End && _advances[glyph.Letter + count] == 0)
            count++;
        for (var i = 0; i < count; i++)
        {
            var part = (run.Level & 1) == 1 ? count - 1 - i : i;
            var (from, to) = (x + (glyph.Advance * part / count), x + (glyph.Advance * (part + 1) / count));
            _extents[glyph.Letter + i] = _mirrored ? new((2 * middle) - to, (2 * middle) - from) : new(from, to);
        }
    }

    /// <summary>The line's runs from left to right: stretches that read to the left are turned round, the innermost first.</summary>
    private void OrderRuns(TextLine line)
    {
        _order.Clear();
        byte highest = 0;
        for (var i = 0; i < Runs.Count; i++)
        {
            if (Runs[i].Start >= line.End || Runs[i].End <= line.Start)
                continue;
            _order.Add(i);
            highest = Math.Max(highest, Runs[i].Level);
        }
        for (var level = highest; level > 0; level--)
        {
            for (var i = 0; i < _order.Count; i++)
            {
                var end = i;
                while (end < _order.Count && Runs[_order[end]].Level >= level)
                    end++;
                if (end > i + 1)
                    _order.Reverse(i, end - i);
                i = end;
            }
        }
    }
}
