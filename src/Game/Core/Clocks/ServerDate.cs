using System.Globalization;

namespace Duskroll.Core.Clocks;

/// <summary>Reads the dates that the server sends as plain texts. They mean the same on every device: no culture counts, and a
/// date without a zone is UTC.</summary>
public static class ServerDate
{
    public static DateTime? Parse(string? text) =>
        DateTime.TryParse(
            text, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal, out var date)
            ? date
            : null;
}
