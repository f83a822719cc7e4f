using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;
using Duskroll.Players;

namespace Duskroll.Social.Chat;

/// <summary>Sanitises texts of other players.</summary>
public static class ChatText
{
    /// <summary>Maximum lengths in characters.</summary>
    public const int MaxMessageLength = 140;
    public const int MaxNoticeLength = 200;
    public const int MaxNameLength = 30;

    private const string Masked = "***";

    // Non-backtracking, so that no input can cause an excessive run time.
    private static readonly Regex _link = new(
        @"(((http|https):\/\/)?[\w\-_]+(\.[\w\-_]+)+([\w\-\.,@?^=%&amp;:/~\+#]*[\w\-\@?^=%&amp;/~\+#])?)", RegexOptions.NonBacktracking);

    /// <summary>Masks web addresses and similar texts.</summary>
    public static string MaskLinks(string text) => _link.Replace(text, Masked);

    /// <summary>Returns a single line of limited length without invisible characters, which could reverse the text's direction.</summary>
    public static string Clean(string text, int longest)
    {
        var clean = new StringBuilder(Math.Min(text.Length, longest));
        foreach (var letter in text)
        {
            if (clean.Length == longest)
                break;
            if (char.IsControl(letter))
                clean.Append(' ');
            else if (char.GetUnicodeCategory(letter) != UnicodeCategory.Format || letter is '\u200C' or '\u200D')
                clean.Append(letter);
        }
        return Cut(clean.ToString(), longest);
    }

    /// <summary>True when a text contains only spaces, invisible characters and marks without a letter.</summary>
    public static bool IsBlank(string text) => text.EnumerateRunes().All(static rune =>
        Rune.IsWhiteSpace(rune) || (rune.IsBmp && PlayerName.Blanks.Contains((char)rune.Value))
        || Rune.GetUnicodeCategory(rune) is UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.NonSpacingMark
            or UnicodeCategory.OtherNotAssigned);

    /// <summary>Shortens a text without splitting a surrogate pair.</summary>
    public static string Cut(string text, int longest)
    {
        if (text.Length > longest)
            text = text[..longest];
        return text.Length > 0 && char.IsHighSurrogate(text[^1]) ? text[..^1] : text;
    }
}
