using System.Globalization;

namespace Duskroll.Engine.Text;

/// <summary>Line breaking rules.</summary>
internal static class LineBreaks
{
    private const string NeverFirst = "!),.:;?]}»’”…‰℃、。〃々〉》」』】〕〗〙〛！），．：；？］｝｠｣､ー～ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ％";
    private const string NeverLast = "([{«‘“£¥〈《「『【〔〖〘〚（［｛｟｢＄￥";

    /// <summary>Whether a line can break before this character.</summary>
    public static bool IsAllowed(ReadOnlySpan<char> text, int at)
    {
        if (at <= 0 || at >= text.Length || char.IsLowSurrogate(text[at]))
            return false;
        var (before, after) = (text[at - 1], text[at]);
        if (IsSpace(before))
            return !IsSpace(after) && !IsLoneMark(text[at..]);
        if (before == '\u200B')
            return true;
        if (before is '-' or '\u2010' or '\u2013' or '\u2014' or '/')
            return at >= 2 && char.IsLetter(text[at - 2]) && char.IsLetter(after);
        if (!IsIdeograph(before) && !IsIdeograph(after))
            return false;
        return after is not ('\u00A0' or '\u202F' or '\u2060') && before is not ('\u00A0' or '\u202F' or '\u2060')
            && !IsSpace(after) && !NeverFirst.Contains(after) && !NeverLast.Contains(before) && !IsMark(after);
    }

    /// <summary>Whether this is the last character of a Chinese paragraph, which must not stand on a line alone.</summary>
    public static bool IsLastSign(ReadOnlySpan<char> rest)
    {
        if (!IsIdeograph(rest[0]))
            return false;
        var end = char.IsHighSurrogate(rest[0]) ? 2 : 1;
        while (end < rest.Length && NeverFirst.Contains(rest[end]))
            end++;
        return end >= rest.Length || rest[end] == '\n';
    }

    /// <summary>White space that may extend beyond the end of a line.</summary>
    public static bool IsSpace(char letter) => letter is ' ' or '\t' or '\u3000' or (>= '\u2000' and <= '\u200A' and not '\u2007');

    /// <summary>A punctuation mark that some languages separate with a space: "40 %", "Вперёд — в бой".</summary>
    private static bool IsLoneMark(ReadOnlySpan<char> rest) =>
        "%!?:;»…–—".Contains(rest[0]) && (rest.Length == 1 || !char.IsLetterOrDigit(rest[1]));

    private static bool IsMark(char letter) => CharUnicodeInfo.GetUnicodeCategory(letter) is
        UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark or UnicodeCategory.EnclosingMark;

    /// <summary>Chinese and Japanese characters, between which lines can break without spaces; Korean uses spaces.</summary>
    private static bool IsIdeograph(char letter) =>
        letter is >= '\u2E80' and < '\uA000' or >= '\uF900' and < '\uFB00' or >= '\uFF01' and < '\uFFA0' or >= '\uD840' and < '\uD8C0'
            or >= '\uDC00' and < '\uE000';
}
