namespace Duskroll.Core.Helpers;

public static partial class Utils
{
    /// <summary>Compares a version with this game's: 1 when it is newer, 0 when it is equal, otherwise -1, also for invalid
    /// versions.</summary>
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
