/*
 * Reduces each UTF-16 unit of a paragraph to a kind, then rewrites the kinds until only directions
 * and numbers are left, which map to levels 0 to 2. GetLevels settles the paragraph's direction
 * first, because it is the starting context of both passes that follow. ResolveNumbers must run
 * before ResolveNeutrals: it turns leftover signs and separators into neutrals, which the second
 * pass then fills. Both work in place on one buffer, and nothing is kept between calls.
 */
using System.Globalization;

namespace Duskroll.Engine.Text;

/// <summary>The Unicode bidirectional algorithm, without explicit embeddings: assigns each letter an embedding level, even for
/// left-to-right, odd for right-to-left. Unlike the standard, "+5%", "$2.99" and "×3" keep their order next to Arabic letters.</summary>
internal static class Bidi
{
    private enum Kind : byte { Left, Right, Arabic, Number, ArabicNumber, Separator, Terminator, CommonSeparator, Mark, Neutral }

    /// <summary>Computes the levels of a paragraph. One with right-to-left letters takes the direction of the language, or else of its
    /// first letter.</summary>
    public static void GetLevels(ReadOnlySpan<char> text, Span<byte> levels, bool fromRight = false)
    {
        // The span needs at least as many elements as the text. Text without right-to-left
        // characters ends here with level 0 throughout, even if fromRight is set.
        levels.Clear();
        if (!HasRightToLeft(text))
            return;
        var rightToLeft = fromRight;
        var kinds = text.Length <= 512 ? stackalloc Kind[text.Length] : new Kind[text.Length];
        for (var i = 0; i < text.Length; i++)
        {
            kinds[i] = Classify(text, i);
            // The second half of a surrogate pair has no direction of its own. It copies the first
            // half's kind, so that both get the same level and stay together.
            if (i > 0 && char.IsLowSurrogate(text[i]) && char.IsHighSurrogate(text[i - 1]))
                kinds[i] = kinds[i - 1];
        }
        foreach (var kind in kinds)
        {
            // Digits and signs don't decide the direction: "12 שלום" is a right-to-left paragraph.
            // If there are only Arabic digits, no letter is found and it stays left-to-right.
            if (fromRight || kind is not (Kind.Left or Kind.Right or Kind.Arabic))
                continue;
            rightToLeft = kind != Kind.Left;
            break;
        }
        var start = rightToLeft ? Kind.Right : Kind.Left;
        ResolveNumbers(kinds, start);
        ResolveNeutrals(kinds, start);
        for (var i = 0; i < kinds.Length; i++)
        {
            // Numbers get level 2 in either paragraph, so their digits run left to right inside
            // right-to-left text. Left is 0 or 2, depending on the paragraph.
            levels[i] = (rightToLeft, kinds[i]) switch
            {
                (false, Kind.Left) => 0,
                (false, Kind.Right) => 1,
                (true, Kind.Right) => 1,
                _ => 2,
            };
        }
    }

    private static bool HasRightToLeft(ReadOnlySpan<char> text)
    {
        foreach (var letter in text)
        {
            // The surrogate range stands for U+10800 to U+1EFFF. It is only a coarse filter;
            // LetterKind makes the exact decision.
            if (letter is >= '\u0590' and (< '\u0900' or >= '\uD802' and <= '\uD83B' or >= '\uFB1D' and <= '\uFEFC' or '\u200F'))
                return true;
        }
        return false;
    }

    private static void ResolveNumbers(Span<Kind> kinds, Kind start)
    {
        var before = start;
        for (var i = 0; i < kinds.Length; i++)
        {
            // A combining mark takes the kind of the character before it, or the paragraph's
            // direction at the start, so it is never separated from its letter.
            if (kinds[i] == Kind.Mark)
                kinds[i] = before;
            before = kinds[i];
        }
        for (var i = 1; i < kinds.Length - 1; i++)
        {
            // A single separator between two numbers of the same kind joins them: "2.99" becomes
            // one number, but "1,,2" doesn't. A plus or minus joins only Number, not ArabicNumber.
            var joins = kinds[i - 1] == kinds[i + 1] && kinds[i - 1] is Kind.Number or Kind.ArabicNumber;
            if (joins && (kinds[i] == Kind.CommonSeparator || (kinds[i] == Kind.Separator && kinds[i - 1] == Kind.Number)))
                kinds[i] = kinds[i - 1];
        }
        // This must come before the terminators are resolved. In "-$5" the minus becomes a
        // Terminator because of the "$", and both then join the 5.
        for (var i = 0; i < kinds.Length - 1; i++)
        {
            // A sign belongs to the number after it.
            if (kinds[i] == Kind.Separator && kinds[i + 1] is Kind.Number or Kind.Terminator)
                kinds[i] = Kind.Terminator;
        }
        for (var i = 0; i < kinds.Length; i++)
        {
            if (kinds[i] != Kind.Terminator)
                continue;
            var end = i;
            while (end < kinds.Length && kinds[end] == Kind.Terminator)
                end++;
            // The whole sequence counts as a number if either end touches one, so "+5%" becomes
            // three Numbers. Otherwise it is neutral.
            var number = (i > 0 && kinds[i - 1] == Kind.Number) || (end < kinds.Length && kinds[end] == Kind.Number);
            kinds[i..end].Fill(number ? Kind.Number : Kind.Neutral);
            i = end - 1;
        }
        var strong = start;
        for (var i = 0; i < kinds.Length; i++)
        {
            if (kinds[i] is Kind.Separator or Kind.CommonSeparator)
                kinds[i] = Kind.Neutral;
            else if (kinds[i] == Kind.Arabic)
                kinds[i] = Kind.Right;
            // A number after left-to-right text becomes part of it and gets its level: in "abc 12"
            // the 12 is Left. After right-to-left text it stays a Number.
            if (kinds[i] is Kind.Left or Kind.Right)
                strong = kinds[i];
            else if (kinds[i] == Kind.Number && strong == Kind.Left)
                kinds[i] = Kind.Left;
        }
    }

    /// <summary>Neutral characters take the direction of their neighbours if both agree, otherwise the paragraph's.</summary>
    private static void ResolveNeutrals(Span<Kind> kinds, Kind start)
    {
        // The start and end of the paragraph act as neighbours with the paragraph's direction.
        var before = start;
        for (var i = 0; i < kinds.Length; i++)
        {
            if (kinds[i] != Kind.Neutral)
            {
                before = Direction(kinds[i]);
                continue;
            }
            var end = i;
            while (end < kinds.Length && kinds[end] == Kind.Neutral)
                end++;
            var after = end < kinds.Length ? Direction(kinds[end]) : start;
            kinds[i..end].Fill(before == after ? before : start);
            i = end - 1;
        }

        // Numbers count as right-to-left here, because those in left-to-right context are already
        // Left. A space between a Hebrew word and "12" therefore becomes Right.
        static Kind Direction(Kind kind) => kind == Kind.Left ? Kind.Left : Kind.Right;
    }

    private static Kind Classify(ReadOnlySpan<char> text, int at)
    {
        var letter = text[at];
        switch (letter)
        {
            case >= '0' and <= '9' or >= '\u06F0' and <= '\u06F9': return Kind.Number;
            // These digits lie within the Arabic range of LetterKind. Without this case they would
            // count as letters and be shown in reverse order.
            case >= '\u0660' and <= '\u0669' or '\u066B' or '\u066C': return Kind.ArabicNumber;
            case '+' or '-' or '\u2212': return Kind.Separator;
            case ',' or '.' or '/' or ':' or '\u00A0' or '\u202F' or '\u060C': return Kind.CommonSeparator;
            case '#' or '$' or '%' or '\u00D7' or '\u00A3' or '\u20AC' or '\u00B0' or '\u2030' or '\u066A': return Kind.Terminator;
            case '\u200E': return Kind.Left;
            case '\u200F': return Kind.Right;
        }
        // An unpaired surrogate is looked up as it is and ends up Neutral.
        var rune = char.IsHighSurrogate(letter) && at + 1 < text.Length && char.IsLowSurrogate(text[at + 1])
            ? char.ConvertToUtf32(letter, text[at + 1])
            : letter;
        return CharUnicodeInfo.GetUnicodeCategory(rune) switch
        {
            UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark => Kind.Mark,
            UnicodeCategory.UppercaseLetter or UnicodeCategory.LowercaseLetter or UnicodeCategory.TitlecaseLetter
                or UnicodeCategory.ModifierLetter or UnicodeCategory.OtherLetter or UnicodeCategory.SpacingCombiningMark
                or UnicodeCategory.LetterNumber or UnicodeCategory.DecimalDigitNumber => LetterKind(rune),
            _ => Kind.Neutral,
        };
    }

    private static Kind LetterKind(int rune) => rune switch
    {
        >= 0x0590 and < 0x0600 or >= 0x07C0 and < 0x0860 or >= 0xFB1D and < 0xFB50 or >= 0x10800 and < 0x11000 or >= 0x1E800 and < 0x1EE00
            => Kind.Right,
        >= 0x0600 and < 0x07C0 or >= 0x0860 and < 0x0900 or >= 0xFB50 and < 0xFE00 or >= 0xFE70 and < 0xFEFF or >= 0x1EE00 and < 0x1EF00
            => Kind.Arabic,
        _ => Kind.Left,
    };
}
