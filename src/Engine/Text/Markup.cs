using System.Globalization;
using System.Text;

namespace Duskroll.Engine.Text;

/// <summary>Rich text tags <c>&lt;color=#RRGGBB[AA]&gt;</c> and <c>&lt;size=N&gt;</c>, with or without quotes, which can be nested and need
/// an end tag. Anything else in angle brackets is plain text.</summary>
public static class Markup
{
    /// <summary>Escapes player input, so that tags in it are shown as text.</summary>
    public static string Escape(string text) => text.Contains('<') ? text.Replace("<", "<\u2060") : text;

    /// <summary>Separates the text from its tags; <paramref name="spans"/> receives the formatting.</summary>
    internal static void Read(string text, StringBuilder plain, List<Span>? spans)
    {
        var open = new Stack<(bool IsColor, Span Before)>();
        var now = new Span(0, null, null);
        for (var at = 0; at < text.Length; at++)
        {
            var end = text[at] == '<' ? text.IndexOf('>', at) : -1;
            if (end > 0 && ReadTag(text.AsSpan(at + 1, end - at - 1), open, ref now))
            {
                now = now with { Start = plain.Length };
                spans?.Add(now);
                at = end;
            }
            else if (text[at] != '\u2060')
                plain.Append(text[at]);
        }
    }

    private static bool ReadTag(ReadOnlySpan<char> tag, Stack<(bool IsColor, Span Before)> open, ref Span now)
    {
        if (tag is "/color" or "/size")
        {
            if (open.Count > 0 && open.Peek().IsColor == tag is "/color")
                now = open.Pop().Before;
            return true;
        }
        var equals = tag.IndexOf('=');
        if (equals < 0)
            return false;
        var value = tag[(equals + 1)..].Trim("\"'\\ ");
        switch (tag[..equals])
        {
            case "color":
                // Some texts have an alpha value with only one digit.
                var digits = value.TrimStart('#');
                if (!Color.TryParse(digits.Length == 7 ? digits[..6] : digits, out var color))
                    return false;
                open.Push((true, now));
                now = now with { Color = color };
                return true;
            case "size":
                if (!float.TryParse(value, NumberStyles.Float, CultureInfo.InvariantCulture, out var size) || size is not (> 0 and < 1000))
                    return false;
                open.Push((false, now));
                now = now with { Size = size };
                return true;
            default:
                return false;
        }
    }

    /// <summary>Formatting from this character on; null values come from the text's style.</summary>
    internal readonly record struct Span(int Start, Color? Color, float? Size);
}
