namespace Duskroll.Engine.Storage;

/// <summary>Names that come from outside and become paths.</summary>
public static class SafeNames
{
    /// <summary>Whether a name, with slashes between its parts, stays below the folder that it is joined to on every system.</summary>
    public static bool IsInside(string? name) =>
        !string.IsNullOrEmpty(name) && name.Split('/').All(IsPart);

    private static bool IsPart(string part) =>
        part != "" && part.Trim(' ', '.') != "" && !part.AsSpan().ContainsAny("\\:*?\"<>|") && !part.Any(char.IsControl);
}
