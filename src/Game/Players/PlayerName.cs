using System.Globalization;
using System.Text;

namespace Duskroll.Players;

/// <summary>What somebody can call himself: others read it, so they have to see all of it.</summary>
public static class PlayerName
{
    public const int Shortest = 3;
    public const int Longest = 20;

    /// <summary>How everybody is called who hasn't chosen a name. Nobody can choose it.</summary>
    public const string Placeholder = "Rookie";

    private const int MostMarksASign = 2;

    /// <summary>Letters and symbols that are drawn as nothing.</summary>
    private const string Blanks = "\u115F\u1160\u2800\u3164\uFFA0\uFFFC\uFFFD";

    /// <summary>The name as it is kept, without spaces that nobody sees; none when this is no name.</summary>
    public static string? Read(string text)
    {
        var name = string.Join(' ', text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries));
        var (signs, spaces, marks) = (0, 0, 0);
        foreach (var rune in name.EnumerateRunes())
        {
            switch (Rune.GetUnicodeCategory(rune))
            {
                // Without width, or turning the direction in which it and what follows it are written.
                case UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.PrivateUse or UnicodeCategory.OtherNotAssigned:
                    return null;
                case UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark or UnicodeCategory.EnclosingMark:
                    if (++marks > signs * MostMarksASign)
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
        return signs >= Shortest && signs + spaces <= Longest && !name.AsSpan().ContainsAny(Blanks) && name != Placeholder ? name : null;
    }
}
