/*
 * Holds the ad unit ids and test devices as module data. An id that isn't configured keeps the
 * text of Unknown.
 */
using Duskroll.Services.Modules;

namespace Duskroll.Services.Ads;

/// <summary>Ids of the game's ad units in the ad network.</summary>
public sealed class AdmobDefine : ModuleData
{
    public const string Unknown = "unexpected_platform";

    public string AdUnitID_Android = Unknown;
    public string AdUnitID_iOS = Unknown;
    public string InterstitialAd_UnitID_Android = Unknown;
    public string InterstitialAD_UnitID_iOS = Unknown;
    public List<string> TestDevices = [];

    /// <summary>
    /// Falls back to the host's own instance when no module data can be loaded, so callers don't
    /// get null.
    /// </summary>
    public static AdmobDefine Prod => Load<AdmobDefine>() ?? Host.Current.Get<AdmobDefine>();
}
