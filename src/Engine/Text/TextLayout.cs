using System.Runtime.InteropServices;

namespace Duskroll.Engine.Text;

/// <summary>A shaped text, broken into lines. Only shaping is expensive; the lines can be broken again for another width.</summary>
internal sealed class TextLayout
{
    private const float Lift = 0.1f;

    /// <summary>Minimum line height for Arabic, whose letters reach higher and lower than Latin ones.</summary>
    private const float ClosestArabicLines = 1.15f;

    private readonly List<TextGlyph> _placed = [];
    private readonly List<TextLine> _lines = [];
    private readonly List<int> _order = [];
    private bool _mirrored;
    private bool _isArabic;
    private float[] _advances = [];
    private Vector2[] _extents = [];

    /// <summary>The text without markup.</summary>
    public string Text { get; set; } = "";

    public List<TextRun> Runs { get; } = [];

    public List<ShapedGlyph> Glyphs { get; } = [];

    public ReadOnlySpan<TextGlyph> Placed => CollectionsMarshal.AsSpan(_placed);

    public ReadOnlySpan<TextLine> Lines => CollectionsMarshal.AsSpan(_lines);

    public float Width { get; private set; }

    public float Height { get; private set; }

    /// <summary>Letter spacing; always 0 for Arabic, whose letters are connected.</summary>
    public float Spacing { get; private set; }

    /// <summary>True when a word had to be broken because it is wider than a line.</summary>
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

    /// <summary>Breaks the text into lines of at most <paramref name="width"/>. <paramref name="edited"/>: white space at the end of a line
    /// counts, for text fields. <paramref name="mirrored"/>: positions are those in the mirrored interface.</summary>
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

    /// <summary>Position of the caret before a character, or after the last one.</summary>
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

    /// <summary>Left and right edge of a character.</summary>
    public Vector2 GetExtent(int letter) => _extents[letter];

    /// <summary>The caret index nearest to a point, which is relative to the upper left corner.</summary>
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
            // Break inside the word, but not inside a surrogate pair or a cluster of letters and marks.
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
        // Letter spacing doesn't apply after the last character.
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
            // Lift the line when it contains descenders, which capitals don't have.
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

    /// <summary>Divides a glyph's width among the characters that it stands for (ligatures).</summary>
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

    /// <summary>Puts the line's runs into visual order, by reversing right-to-left sequences from the highest level down.</summary>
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
