/*
 * Gives names to the numeric results of linking or unlinking a sign-in. The numbers are explicit,
 * so reordering members doesn't change them.
 */
namespace Duskroll.Server;

/// <summary>Result of linking or unlinking a sign-in.</summary>
public enum UrResponseCode
{
    SUCCESS = 0,
    UR_INVALID_TOKEN = 444,
    UR_NO_ACCOUNT_ASSOCIATED = 445,
    DUROZ_ACCOUNT_ALREADY_SYNCED = 446,
    UR_FB_ACCOUNT_ALREADY_ASSOCIATED = 447,
    UR_GC_ACCOUNT_ALREADY_ASSOCIATED = 448,
    MISSING_FIELDS = 449,
    /// <summary>
    /// The numbers jump from 449 to 452 here; 450 and 451 have no name.
    /// </summary>
    UR_APPLE_ACCOUNT_ALREADY_ASSOCIATED = 452,
}
