using System.Globalization;
using System.Text;

namespace Duskroll.Players;

/// <summary>Validates nicknames. Rejects invisible and misleading characters.</summary>
public static class PlayerName
{
    public const int MaxLength = 20;

    /// <summary>Name of players who haven't chosen one. It can't be chosen.</summary>
    public const string Placeholder = "Rookie";

    private const int MinLength = 3;
    private const int MaxMarksPerLetter = 2;

    /// <summary>Letters and symbols without visible glyphs.</summary>
    public const string Blanks = "\u115F\u1160\u2800\u3164\uFFA0\uFFFC\uFFFD";

    /// <summary>True when letters are missing; spaces and accents aren't letters.</summary>
    public static bool IsTooShort(string text) =>
        text.EnumerateRunes().Count(static rune => !Rune.IsWhiteSpace(rune) && !IsMark(rune)) < MinLength;

    /// <summary>Returns the name with normalized spaces, or null when it is invalid.</summary>
    public static string? Read(string text)
    {
        var name = string.Join(' ', text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries));
        var (signs, spaces, marks) = (0, 0, 0);
        foreach (var rune in name.EnumerateRunes())
        {
            switch (Rune.GetUnicodeCategory(rune))
            {
                // Invisible characters, or ones that change the direction of the text.
                case UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.PrivateUse or UnicodeCategory.OtherNotAssigned:
                    return null;
                case var _ when IsMark(rune):
                    if (++marks > signs * MaxMarksPerLetter)
                        return null;
                    break;
                case UnicodeCategory.SpaceSeparator:
                    spaces++;
                    break;
                default:
                    signs++;
                    break;
            }
        }
        return signs >= MinLength && signs + spaces <= MaxLength && !name.AsSpan().ContainsAny(Blanks) && name != Placeholder ? name : null;
    }

    private static bool IsMark(Rune rune) => Rune.GetUnicodeCategory(rune)
        is UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark or UnicodeCategory.EnclosingMark;
}
