namespace Duskroll.Engine.Storage;

/// <summary>Validates names from untrusted sources before they become paths.</summary>
public static class SafeNames
{
    /// <summary>True when a relative path with slashes can't leave the folder that it is joined to, on any operating system.</summary>
    public static bool IsInside(string? name) =>
        !string.IsNullOrEmpty(name) && name.Split('/').All(IsPart);

    private static bool IsPart(string part) =>
        part != "" && part.Trim(' ', '.') != "" && !part.AsSpan().ContainsAny("\\:*?\"<>|") && !part.Any(char.IsControl);
}
