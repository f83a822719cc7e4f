using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Duskroll.Social.Chat;

/// <summary>What is done to the words of others before anybody reads them.</summary>
public static class ChatText
{
    /// <summary>In letters, of players and of the game.</summary>
    public const int LongestMessage = 140;
    public const int LongestNotice = 200;
    public const int LongestName = 30;

    private const string Masked = "***";

    // Time grows with the text's length alone, whatever somebody writes.
    private static readonly Regex _link = new(
        @"(((http|https):\/\/)?[\w\-_]+(\.[\w\-_]+)+([\w\-\.,@?^=%&amp;:/~\+#]*[\w\-\@?^=%&amp;/~\+#])?)", RegexOptions.NonBacktracking);

    /// <summary>Web addresses, and all that has the shape of one, can't be read.</summary>
    public static string MaskLinks(string text) => _link.Replace(text, Masked);

    /// <summary>One line of at most so many letters, without signs that nobody sees: those could turn the letters beside them
    /// around.</summary>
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

    /// <summary>No letter is cut in two.</summary>
    public static string Cut(string text, int longest)
    {
        if (text.Length > longest)
            text = text[..longest];
        return text.Length > 0 && char.IsHighSurrogate(text[^1]) ? text[..^1] : text;
    }
}
