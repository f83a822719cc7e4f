using System.Globalization;

namespace Duskroll.Shell;

/// Where the device says that it is.
public sealed class Region
{
    private string _id = RegionInfo.CurrentRegion.TwoLetterISORegionName;

    /// The code of the region or country.
    public static string Id
    {
        get => Host.Current.Get<Region>()._id;
        set => Host.Current.Get<Region>()._id = value;
    }
}
