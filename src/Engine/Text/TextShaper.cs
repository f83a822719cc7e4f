/*
 * Turns a text into positioned glyphs with HarfBuzz. Shape reads the markup, normalises line
 * breaks and passes on one paragraph at a time; ShapeParagraph cuts it into runs where direction,
 * font, script or markup span changes, and ShapeRun appends the glyphs and the run to the layout.
 * The string builder, span list and buffer are reused, so calls on one instance must not overlap.
 */
using System.Text;
using HarfBuzzSharp;
using Buffer = HarfBuzzSharp.Buffer;

namespace Duskroll.Engine.Text;

/// <summary>Shapes texts: splits them into runs of one font and direction and converts each to glyphs.</summary>
internal sealed class TextShaper(Host host) : IDisposable
{
    private static readonly Feature _tabular = new(Tag.Parse("tnum"), 1);
    private static readonly Feature _noLigatures = new(Tag.Parse("liga"), 0);

    /// <summary>OpenType features by whether digits have equal widths and whether there is letter spacing.</summary>
    private static readonly Feature[][] _features = [[], [_tabular], [_noLigatures], [_tabular, _noLigatures]];

    private readonly Fonts _fonts = host.Get<Fonts>();
    private readonly Buffer _buffer = new();
    private readonly StringBuilder _plain = new();
    private readonly List<Markup.Span> _spans = [];
    private (string Tag, Language Language) _language = ("", Language.Default);

    public void Dispose() => _buffer.Dispose();

    /// <summary>Shapes a text into a layout, which breaks it into lines later.</summary>
    public void Shape(TextLayout layout, string text, TextStyle style, bool markup)
    {
        _plain.Clear();
        _spans.Clear();
        if (markup && text.Contains('<'))
            Markup.Read(text, _plain, _spans);
        else
            _plain.Append(text);
        // The pair \r\n has to go first, or it would become two line breaks.
        _plain.Replace("\r\n", "\n").Replace('\r', '\n').Replace('\t', ' ');
        var plain = _plain.Length == text.Length && _plain.Equals(text.AsSpan()) ? text : _plain.ToString();
        layout.Text = style.Capitals ? plain.ToUpper() : plain;
        layout.Runs.Clear();
        layout.Glyphs.Clear();
        if (_language.Tag != _fonts.Language)
            _language = (_fonts.Language, new Language(_fonts.Language));
        // For "a\nb" the paragraphs are 0 to 1 and 2 to 3, so newlines belong to no run. An empty
        // paragraph adds no run.
        for (int start = 0, end; start <= layout.Text.Length; start = end + 1)
        {
            end = layout.Text.IndexOf('\n', start);
            if (end < 0)
                end = layout.Text.Length;
            // Text without markup is player input and takes its direction from its first letter, not from the language.
            ShapeParagraph(layout, start, end, style, markup && _fonts.FromRight);
        }
    }

    private void ShapeParagraph(TextLayout layout, int start, int end, TextStyle style, bool fromRight)
    {
        var text = layout.Text.AsSpan(start, end - start);
        var levels = text.Length <= 1024 ? stackalloc byte[text.Length] : new byte[text.Length];
        Bidi.GetLevels(text, levels, fromRight);
        var main = _fonts.Get(style.Weight);
        var (runStart, runFace, runScript) = (0, (FontFace?)null, Script.Common);
        for (var i = 0; i < text.Length;)
        {
            Rune.DecodeFromUtf16(text[i..], out var rune, out var length);
            var script = UnicodeFunctions.Default.GetScript(rune.Value);
            var neutral = script == Script.Common || script == Script.Inherited;
            var face = ChooseFace(rune.Value, main, neutral ? runFace : null, style.Weight);
            // Neutral characters such as spaces and digits fit any script: in "abc, где" the comma
            // and space stay with the Latin letters, and the first Cyrillic letter starts a new
            // run. A run that begins with neutral characters takes the script of its first letter.
            var goesOn = i == 0 || (levels[i] == levels[i - 1] && !IsSpanStart(start + i)
                && (runFace == null || face == runFace) && (neutral || runScript == Script.Common || script == runScript));
            if (!goesOn)
            {
                ShapeRun(layout, start + runStart, start + i, levels[runStart], runFace!, runScript, style);
                (runStart, runScript) = (i, Script.Common);
            }
            runFace = face;
            if (!neutral)
                runScript = script;
            i += length;
        }
        if (text.Length > 0)
            ShapeRun(layout, start + runStart, end, levels[runStart], runFace!, runScript, style);
    }

    private FontFace ChooseFace(int rune, FontFace main, FontFace? current, int weight)
    {
        // Joiners, combining marks and punctuation stay in the font of the preceding character if it has them.
        if (rune is (>= 0x200C and <= 0x200F) or 0x2060 or (>= 0xFE00 and <= 0xFE0F))
            return current ?? main;
        // Keeps a space between two words in a substitute font from splitting their run. Letters
        // come with null as the current font, so they try the main font first.
        if (current != null && current != main && current.Has(rune))
            return current;
        return main.Has(rune) ? main : _fonts.GetSubstitute(rune, weight) ?? main;
    }

    private bool IsSpanStart(int at)
    {
        foreach (var span in _spans)
        {
            if (span.Start == at)
                return true;
        }
        return false;
    }

    private void ShapeRun(TextLayout layout, int start, int end, byte level, FontFace face, Script script, TextStyle style)
    {
        // Relies on spans sorted by Start: the last one at or before the run's start applies. It
        // holds for the whole run because ShapeParagraph cuts at span starts.
        var (size, color) = (style.Size, (Color?)null);
        foreach (var span in _spans)
        {
            if (span.Start > start)
                break;
            (size, color) = (span.Size ?? style.Size, span.Color);
        }
        // After shaping, the buffer holds glyphs and accepts text again only once it is cleared.
        _buffer.ClearContents();
        // Passing the whole text lets HarfBuzz see the letters around the run, which matters for
        // joined scripts, and makes Cluster an index into layout.Text.
        _buffer.AddUtf16(layout.Text.AsSpan(), start, end - start);
        _buffer.Direction = (level & 1) == 1 ? Direction.RightToLeft : Direction.LeftToRight;
        _buffer.Script = script;
        _buffer.Language = _language.Language;
        // Tabular digits with letter spacing give index 1 + 2 = 3. Spacing can't separate the
        // letters inside a ligature, so ligatures are off then.
        face.Font.Shape(_buffer, _features[(style.Tabular ? 1 : 0) + (layout.Spacing != 0 ? 2 : 0)]);
        var infos = _buffer.GetGlyphInfoSpan();
        var positions = _buffer.GetGlyphPositionSpan();
        // At size 20 and 1000 units per em, an advance of 500 becomes 10.
        var scale = size / face.UnitsPerEm;
        var first = layout.Glyphs.Count;
        for (var i = 0; i < infos.Length; i++)
        {
            var advance = positions[i].XAdvance * scale;
            // Glyphs without an advance, such as combining marks, get no spacing and so don't push
            // the next letter away.
            if (advance > 0)
                advance += layout.Spacing + (face.ExtraBold * size);
            layout.Glyphs.Add(new((ushort)infos[i].Codepoint, (int)infos[i].Cluster, advance,
                new(positions[i].XOffset * scale, -positions[i].YOffset * scale)));
        }
        layout.Runs.Add(new(start, end, level, face, size, color, first, infos.Length));
    }
}
