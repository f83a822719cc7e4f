using System.Globalization;

namespace Duskroll.Core.Clocks;

/// <summary>Parses dates that the server sends as text, independently of the device's culture. A date without a time zone is UTC.</summary>
public static class ServerDate
{
    public static DateTime? Parse(string? text) =>
        DateTime.TryParse(
            text, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal, out var date)
            ? date
            : null;
}
