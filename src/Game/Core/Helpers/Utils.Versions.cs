namespace Duskroll.Core.Helpers;

public static partial class Utils
{
    /// <summary>1 for a version newer than this game's, 0 for exactly this one, -1 for any other and for what is no version.</summary>
    public static int CheckAddVersion(string? version)
    {
        var own = BuildInfo.AppVersion;
        if (string.IsNullOrEmpty(version))
            return -1;
        if (version == own)
            return 0;
        var (ownParts, parts) = (own.Split('.'), version.Split('.'));
        if (parts.Length < ownParts.Length)
            return -1;
        for (var i = 0; i < ownParts.Length; i++)
        {
            if (int.TryParse(ownParts[i], out var ownPart) && int.TryParse(parts[i], out var part) && part != ownPart)
                return part > ownPart ? 1 : -1;
        }
        return -1;
    }
}
