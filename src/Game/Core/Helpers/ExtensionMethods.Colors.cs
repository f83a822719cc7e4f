namespace Duskroll.Core.Helpers;

public static partial class ExtensionMethods
{
    /// <summary>Formats a colour as RRGGBBAA, for text markup.</summary>
    public static string ToHex(this Color color) =>
        $"{(int)(color.R * 255):X2}{(int)(color.G * 255):X2}{(int)(color.B * 255):X2}{(int)(color.A * 255):X2}";
}
