/*
 * Holds the analytics settings, from which Analytics takes the loggers to create.
 */
namespace Duskroll.Services.Modules.AnalyticsModule;

public sealed class AnalyticsData : ModuleData
{
    public string AndroidKey = "";
    public string iOSKey = "";
    public List<AnalyticsLogger> AvailableAnalyticsLoggers = [];
    public int iOSLogLevel = 3;

    /// <summary>
    /// Falls back to the host's registered instance when Load returns null.
    /// </summary>
    public static AnalyticsData Data => Load<AnalyticsData>() ?? Host.Current.Get<AnalyticsData>();

    [Unused]
    public static string Key => Data.AndroidKey;

    /// <summary>Class name of a logger, and whether it is enabled.</summary>
    public sealed class AnalyticsLogger
    {
        public string Logger = "";
        public bool Enable;
    }
}
