namespace Duskroll.Core.Helpers;

public static partial class Utils
{
    /// <summary>Returns price × factor, rounded up. Calculated in decimals, since 0.3f is slightly more than 0.3.</summary>
    public static int CalcDiscountPrice(int price, float factor) => (int)decimal.Ceiling(price * new decimal(factor));

    /// <summary>Formats a download's progress, in a unit that fits the total size.</summary>
    public static string FormatBytes(long downloaded, long total)
    {
        const long Kilo = 1024;
        const long Mega = Kilo * Kilo;
        if (downloaded < 0 || total < 0)
            return "";
        if (total < Kilo / 2)
            return $"{downloaded} / {total} B";
        if (total < Mega / 2)
            return $"{downloaded / 1024.0:0.00} / {total / 1024.0:0.0} KB";
        return total < Mega * Kilo / 2
            ? $"{downloaded / Kilo / 1024.0:0.00} / {total / Kilo / 1024.0:0.00} MB"
            : $"{downloaded / Mega / 1024.0:0.00} / {total / Mega / 1024.0:0.00} GB";
    }

    /// <summary>From 1000 on, rounds down to thousands: "12K".</summary>
    [Unused]
    public static string FormValueToThousandString(int value) => value > 999 ? $"{value / 1000:N0}K" : $"{value:N0}";

    [Unused]
    public static T Clamp<T>(T value, T min, T max) where T : IComparable<T> =>
        value.CompareTo(min) < 0 ? min : value.CompareTo(max) <= 0 ? value : max;

    [Unused]
    public static float? NullableMin(float? a, float? b) => a is { } x && b is { } y ? MathF.Min(x, y) : a ?? b;

    [Unused]
    public static float? NullableMax(float? a, float? b) => a is { } x && b is { } y ? MathF.Max(x, y) : a ?? b;

    /// <summary>Compares the difference of two numbers, relative to their size, with epsilon. False for two zeros.</summary>
    [Unused]
    public static bool NearlyEqual(double a, double b, double epsilon) => Math.Abs(a - b) / (Math.Abs(a) + Math.Abs(b)) < epsilon;

    /// <summary>Linear interpolation: maps inA to outA and inB to outB. Isn't clamped.</summary>
    [Unused]
    public static float LinearTranfer(float value, float inA, float inB, float outA, float outB) =>
        (((value - inB) * outA) + ((inA - value) * outB)) / (inA - inB);
}
