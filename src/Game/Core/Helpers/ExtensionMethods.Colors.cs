namespace Duskroll.Core.Helpers;

public static partial class ExtensionMethods
{
    /// <summary>Red, green, blue and alpha with two digits each, as texts name colours.</summary>
    public static string ToHex(this Color color) =>
        $"{(int)(color.R * 255):X2}{(int)(color.G * 255):X2}{(int)(color.B * 255):X2}{(int)(color.A * 255):X2}";
}
