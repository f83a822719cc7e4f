/*
 * Supplies the font faces that text is shaped and drawn with, and creates them on demand. Get
 * picks the nearest Inter weight, and GetSubstitute asks the system for characters that Inter
 * lacks; both add new faces through Add and cache their answers. The Inter typefaces are loaded
 * once and shared by all instances, while each instance owns its faces until Dispose. Changing the
 * language discards the cached substitutes, since the choice of system font depends on it.
 */
using System.Globalization;
using System.Reflection;
using System.Text;
using SkiaSharp;

namespace Duskroll.Engine.Text;

/// <summary>Finds a font for each character: Inter, otherwise a system font.</summary>
public sealed class Fonts : IDisposable
{
    /// <summary>
    /// Never empty, because LoadInter falls back to the system's typeface. Get and CanWrite rely on
    /// that.
    /// </summary>
    private static readonly Lazy<List<(int Weight, SKTypeface Typeface)>> _inter = new(LoadInter);

    /// <summary>
    /// Owns the faces. A face's Number is its index here, so entries must not be removed or
    /// reordered.
    /// </summary>
    private readonly List<FontFace> _faces = [];
    private readonly Dictionary<int, FontFace> _ofWeight = [];
    /// <summary>
    /// Null is stored too, so a missing character is searched for and logged only once per weight
    /// until the language changes.
    /// </summary>
    private readonly Dictionary<(int Codepoint, int Weight), FontFace?> _substitutes = [];

    /// <summary>Language of the game's texts, such as "zh-CN". It selects the regional form of characters that have several.</summary>
    public string Language
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            // The faces themselves stay in the list, so those already handed out remain valid and
            // can be found again.
            _substitutes.Clear();
            var fromRight = CultureInfo.GetCultureInfo(value).TextInfo.IsRightToLeft;
            if (FromRight == fromRight)
                return;
            // Set before the event, so that handlers read the new direction. Switching between two
            // left-to-right languages raises nothing.
            FromRight = fromRight;
            DirectionChanged?.Invoke();
        }
    } = "en";

    /// <summary>True for right-to-left languages.</summary>
    public bool FromRight { get; private set; }

    /// <summary>Raised when <see cref="FromRight"/> changes.</summary>
    public event Action? DirectionChanged;

    /// <summary>Whether every character is in Inter or in a system font.</summary>
    public static bool CanWrite(string text) => text.EnumerateRunes().All(static rune =>
        Rune.IsWhiteSpace(rune) || new SKFont(_inter.Value[0].Typeface).ContainsGlyph(rune.Value)
            || SKFontManager.Default.MatchCharacter(rune.Value) != null);

    public void Dispose()
    {
        // The typefaces are left alone, as other instances may use the shared ones.
        foreach (var face in _faces)
            face.Dispose();
    }

    internal FontFace Get(int weight)
    {
        if (_ofWeight.TryGetValue(weight, out var face))
            return face;
        // In a tie the typeface that was loaded first wins. The difference to a bolder weight is
        // made up by strokes.
        var (found, typeface) = _inter.Value.MinBy(f => Math.Abs(f.Weight - weight));
        return _ofWeight[weight] = Add(typeface, Thicken(found, weight));
    }

    /// <summary>A system font for a character that Inter lacks; null when there is none.</summary>
    internal FontFace? GetSubstitute(int codepoint, int weight)
    {
        if (_substitutes.TryGetValue((codepoint, weight), out var face))
            return face;
        var style = new SKFontStyle(weight, (int)SKFontStyleWidth.Normal, SKFontStyleSlant.Upright);
        // Prefer a font that matches Inter over the system's first choice.
        var family = codepoint is >= 0x0600 and < 0x0900 or >= 0xFB50 and < 0xFF00 ? "Noto Sans Arabic" : null;
        var typeface = family == null ? null : SKFontManager.Default.MatchFamily(family, style);
        // The family may be missing or lack the character; then the system chooses, guided by the
        // language.
        if (typeface == null || !new SKFont(typeface).ContainsGlyph(codepoint))
            typeface = SKFontManager.Default.MatchCharacter(null, style, [Language], codepoint);
        if (typeface == null)
        {
            Log.Warning($"No font has the letter U+{codepoint:X4}");
        }
        else
        {
            var extraBold = Thicken(typeface.FontWeight, weight);
            // The system can return a new object for the same font, so fonts are compared by their
            // properties. This lets characters of one font share a face.
            face = _faces.Find(f => f.ExtraBold == extraBold && SameFont(f.Typeface, typeface)) ?? Add(typeface, extraBold);
        }
        return _substitutes[(codepoint, weight)] = face;
    }

    private FontFace Add(SKTypeface typeface, float extraBold)
    {
        var face = new FontFace(typeface, _faces.Count, extraBold);
        _faces.Add(face);
        return face;
    }

    /// <summary>
    /// Each 100 units of missing weight add 0.018 of the font size: 700 from a 400 font gives
    /// 0.054. Weights below 400 count as 400, and a font that is too bold isn't thinned.
    /// </summary>
    private static float Thicken(int has, int wanted) => Math.Max(0, wanted - Math.Max(has, 400)) / 100f * 0.018f;

    private static bool SameFont(SKTypeface a, SKTypeface b) =>
        a.FamilyName == b.FamilyName && a.FontWeight == b.FontWeight && a.GlyphCount == b.GlyphCount;

    private static List<(int, SKTypeface)> LoadInter()
    {
        var found = new List<(int, SKTypeface)>();
        try
        {
            using var stream = Assembly.Load("Avalonia.Fonts.Inter").GetManifestResourceStream("!AvaloniaResources")!;
            using var reader = new BinaryReader(stream);
            // The first number is the length of the index that follows it. File offsets count from
            // the end of that index.
            var start = 4 + reader.ReadInt32();
            _ = reader.ReadInt32();
            var files = new List<(string Path, int Offset, int Size)>();
            // Each entry is read in stored order: path, offset, size. The index must be read
            // completely before the loop below moves the stream.
            for (var left = reader.ReadInt32(); left > 0; left--)
                files.Add((reader.ReadString(), reader.ReadInt32(), reader.ReadInt32()));
            foreach (var (_, offset, size) in files.Where(f => f.Path.EndsWith(".ttf", StringComparison.Ordinal)))
            {
                stream.Position = start + offset;
                if (SKTypeface.FromData(SKData.CreateCopy(reader.ReadBytes(size))) is { } typeface)
                    found.Add((typeface.FontWeight, typeface));
            }
        }
        catch (Exception e)
        {
            Log.Error("The game's typeface can't be read; the system's is used", e);
        }
        // Also reached after an error; typefaces that were read before it are kept.
        if (found.Count == 0)
            found.Add((400, SKTypeface.Default));
        return found;
    }
}
