using System.Globalization;
using System.Text.RegularExpressions;

namespace Duskroll.Core.Languages;

/// Puts numbers and names into a text. "{0:day|days}" is the word for one and for more, whichever the number {0} asks for.
public sealed partial class Wording : IFormatProvider, ICustomFormatter
{
    private static readonly Wording _forms = new();

    private Wording()
    {
    }

    public static string Format(string text, params object?[] values) => string.Format(_forms, text, values);

    object? IFormatProvider.GetFormat(Type? formatType) => formatType == typeof(ICustomFormatter) ? this : CultureInfo.CurrentCulture.GetFormat(formatType!);

    string ICustomFormatter.Format(string? format, object? arg, IFormatProvider? formatProvider)
    {
        if (format?.Split('|') is [var one, var more])
            return Markup().Replace($"{arg}", "") == "1" ? one : more;
        return arg is IFormattable value ? value.ToString(format, CultureInfo.CurrentCulture) : $"{arg}";
    }

    [GeneratedRegex("<[^>]*>")]
    private static partial Regex Markup();
}
