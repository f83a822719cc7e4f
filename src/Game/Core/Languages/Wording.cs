using System.Globalization;
using System.Text.RegularExpressions;

namespace Duskroll.Core.Languages;

/// <summary>Puts numbers and names into a text. "{0:day|days}" is the word for one and for more, whichever the number {0} asks for. Each
/// language has as many forms as it needs: Russian "{0:день|дня|дней}", Arabic six, from none to many. A "#" in a form is the number
/// itself, where only some forms tell it: "{0:لا أيام|يوم واحد|يومان|# أيام|# يومًا|# يوم}". "{0:a}" is a name as it stands within a
/// sentence, in languages that write it with a small letter there: "Нужен ранг 6".</summary>
public sealed partial class Wording : IFormatProvider, ICustomFormatter
{
    /// <summary>Stands around what is put into a Chinese text until the text is whole.</summary>
    private const string Edge = "\0";

    /// <summary>Direction marks: what stands beside one is written from that side.</summary>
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

    /// <summary>A share as the language writes it: "40%", in German "40 %".</summary>
    public static string Percent(float part, string format = "0") =>
        (part * 100).ToString(format, CultureInfo.CurrentCulture)
            + (CultureInfo.CurrentCulture.NumberFormat.PercentPositivePattern == 0 ? "\u00A0%" : "%");

    /// <summary>A day without its year: "24 December". French counts the first one only: "1er janvier", "2 janvier".</summary>
    public static string Day(DateTime time, CultureInfo? culture = null)
    {
        culture ??= CultureInfo.CurrentCulture;
        return time.ToString(time.Day == 1 && culture.TwoLetterISOLanguageName == "fr" ? "d'er' MMMM" : "M", culture);
    }

    /// <summary>How a day is written in numbers: "12/24" in America and in Chinese, elsewhere "24/12".</summary>
    public static string DayForm(char between = '/')
    {
        var order = CultureInfo.CurrentCulture.DateTimeFormat.ShortDatePattern;
        return order.IndexOf('d') < order.IndexOf('M') ? $"dd{between}MM" : $"MM{between}dd";
    }

    /// <summary>Things one after the other: "A, B", in Chinese "A、B".</summary>
    public static string List(IEnumerable<string> things) => string.Join(Texts.Comma, things);

    /// <summary>What somebody has said, between the marks of the player's language.</summary>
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

    /// <summary>Between these marks a name in other letters takes no number or full stop beside it along when the rest runs to the
    /// left, and keeps a sign that it begins with.</summary>
    private static string KeepTogether(string name) =>
        Tag().Replace(name, "") is var shown
            && shown.Any(static letter => char.IsLetter(letter) && letter is < '\u0590' or >= '\u0900' and < '\uFB1D')
                ? $"{FromRight}{(char.IsPunctuation(shown[0]) ? FromLeft : "")}{name}{FromRight}"
                : name;

    /// <summary>What isn't a whole number takes the last form, as many things do.</summary>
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

    /// <summary>Chinese leaves a gap between its own signs and other letters or digits, and none between its own. Whether "升至{0}" needs one
    /// only the name tells that is put in: "升至铂金", but "升至 VIP 5".</summary>
    [GeneratedRegex(@"(?<=\p{IsCJKUnifiedIdeographs}(<[^>]*>)*)\0(?=(<[^>]*>)*[\p{L}\p{N}-[\p{IsCJKUnifiedIdeographs}]])|(?<=[%\p{L}\p{N}-[\p{IsCJKUnifiedIdeographs}]](<[^>]*>)*)\0(?=(<[^>]*>)*\p{IsCJKUnifiedIdeographs})")]
    private static partial Regex TightEdge();

    /// <summary>Markup for colours and sizes; anything else between angle brackets is text.</summary>
    [GeneratedRegex("</?(color|size)[^>]*>")]
    private static partial Regex Tag();
}
