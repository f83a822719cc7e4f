using System.Globalization;
using System.Text.RegularExpressions;

namespace Duskroll.Core.Languages;

/// <summary>Formats texts with numbers and names. "{0:day|days}" chooses the plural form for the number {0}. Languages differ in their
/// number of forms: Russian has three ("{0:день|дня|дней}"), Arabic six, from zero to many. "#" inserts the number into a form, where not
/// all forms contain it: "{0:لا أيام|يوم واحد|يومان|# أيام|# يومًا|# يوم}". "{0:a}" inserts a name for use within a sentence, with a small
/// first letter: "Нужен ранг 6".</summary>
public sealed partial class Wording : IFormatProvider, ICustomFormatter
{
    /// <summary>Marks the bounds of inserted values in a Chinese text, until spaces are added.</summary>
    private const string Edge = "\0";

    /// <summary>Unicode direction marks: they set the direction of the neutral characters beside them.</summary>
    private const string FromRight = "\u200F";
    private const string FromLeft = "\u200E";

    private readonly string _language;

    private Wording(string language) => _language = language;

    public static string Format(string text, params object?[] values) => FormatIn(LocalizationManager.CurrentLanguage, text, values);

    public static string FormatIn(string language, string text, params object?[] values)
    {
        var words = string.Format(new Wording(language), text, values);
        return IsChinese(language) ? TightEdge().Replace(words, " ").Replace(Edge, "")
            : language == "ar" ? Tag().Replace(words, static tag => tag.Value.Replace(FromRight, ""))
            : words;
    }

    /// <summary>Formats a fraction as a percentage: "40%", in German "40 %".</summary>
    public static string Percent(float part, string format = "0") =>
        (part * 100).ToString(format, CultureInfo.CurrentCulture)
            + (CultureInfo.CurrentCulture.NumberFormat.PercentPositivePattern == 0 ? "\u00A0%" : "%");

    /// <summary>Formats a date without its year: "24 December". French has an ordinal for the first day only: "1er janvier", "2
    /// janvier".</summary>
    public static string Day(DateTime time, CultureInfo? culture = null)
    {
        culture ??= CultureInfo.CurrentCulture;
        return time.ToString(time.Day == 1 && culture.TwoLetterISOLanguageName == "fr" ? "d'er' MMMM" : "M", culture);
    }

    /// <summary>Format string of a numeric date without a year: "12/24" in America and in Chinese, otherwise "24/12".</summary>
    public static string DayForm(char between = '/')
    {
        var order = CultureInfo.CurrentCulture.DateTimeFormat.ShortDatePattern;
        return order.IndexOf('d') < order.IndexOf('M') ? $"dd{between}MM" : $"MM{between}dd";
    }

    /// <summary>Joins items to a list: "A, B", in Chinese "A、B".</summary>
    public static string List(IEnumerable<string> things) => string.Join(Texts.Comma, things);

    /// <summary>Puts a text into the quotation marks of the current language.</summary>
    public static string Quote(string words) => Texts.Quote.GetLocalized(words);

    object? IFormatProvider.GetFormat(Type? formatType) =>
        formatType == typeof(ICustomFormatter) ? this : CultureInfo.CurrentCulture.GetFormat(formatType!);

    string ICustomFormatter.Format(string? format, object? arg, IFormatProvider? formatProvider)
    {
        if (format?.Split('|') is { Length: > 1 } forms)
            return forms[Math.Min(forms.Length - 1, ChooseForm(Tag().Replace($"{arg}", "")))].Replace("#", Write(arg, null));
        if (format == "a")
            return $"{arg}" is [var first, var second, .. var rest] && !char.IsUpper(second)
                ? $"{char.ToLower(first, CultureInfo.CurrentCulture)}{second}{rest}"
                : $"{arg}";
        var words = Write(arg, format);
        return IsChinese(_language) ? Edge + words + Edge : words;
    }

    private static bool IsChinese(string language) => language is "zh-CN" or "zh-TW";

    private string Write(object? arg, string? format) =>
        arg is IFormattable value ? value.ToString(format, CultureInfo.CurrentCulture)
            : _language == "ar" ? KeepTogether($"{arg}")
            : $"{arg}";

    /// <summary>Adds direction marks around a name in another script within an Arabic text, so that adjacent numbers and punctuation keep
    /// their place.</summary>
    private static string KeepTogether(string name) =>
        Tag().Replace(name, "") is var shown
            && shown.Any(static letter => char.IsLetter(letter) && letter is < '\u0590' or >= '\u0900' and < '\uFB1D')
                ? $"{FromRight}{MarkBeside(shown[0])}{name}{MarkBeside(shown[^1])}{FromRight}"
                : name;

    private static string MarkBeside(char bound) => char.IsPunctuation(bound) ? FromLeft : "";

    /// <summary>Returns the index of the plural form for a number. Fractions use the last form.</summary>
    private int ChooseForm(string number)
    {
        if (!int.TryParse(number, NumberStyles.AllowThousands, CultureInfo.CurrentCulture, out var count))
            return int.MaxValue;
        var (last, lastTwo) = (count % 10, count % 100);
        return _language switch
        {
            "ru" => last == 1 && lastTwo != 11 ? 0 : last is >= 2 and <= 4 && lastTwo is < 12 or > 14 ? 1 : 2,
            "ar" => count <= 2 ? count : lastTwo is >= 3 and <= 10 ? 3 : lastTwo >= 11 ? 4 : 5,
            "fr" or "pt-BR" => count <= 1 ? 0 : 1,
            _ => count == 1 ? 0 : 1,
        };
    }

    /// <summary>Finds the bounds of inserted values where Chinese characters and other letters or digits meet: only there a space is
    /// needed, as in "升至 VIP 5" but not in "升至铂金".</summary>
    [GeneratedRegex(
        @"(?<=\p{IsCJKUnifiedIdeographs}(<[^>]*>)*)\0(?=(<[^>]*>)*[\p{L}\p{N}-[\p{IsCJKUnifiedIdeographs}]])"
        + @"|(?<=[%\p{L}\p{N}-[\p{IsCJKUnifiedIdeographs}]](<[^>]*>)*)\0(?=(<[^>]*>)*\p{IsCJKUnifiedIdeographs})")]
    private static partial Regex TightEdge();

    /// <summary>Markup for colour and size. Other text in angle brackets isn't markup.</summary>
    [GeneratedRegex("</?(color|size)[^>]*>")]
    private static partial Regex Tag();
}
