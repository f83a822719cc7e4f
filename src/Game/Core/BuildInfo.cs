/*
 * Reads the embedded build information when the manager is created, and keeps its build number in
 * the preferences for the next run to compare. Without an instance or the resource, Data is null
 * and the texts are empty; the stored number then stays untouched.
 */
using Duskroll.Engine.Storage;

namespace Duskroll.Core;

/// <summary>The running build, and the build of the previous run.</summary>
public sealed class BuildInfo : AutoCreateManager<BuildInfo>
{
    private const string ResourceName = "BuildInfo";
    private const string LastRunBuildNumberKey = "LastRunBuildNumber";

    private BuildInfoData? _data;
    private string _lastRunBuildNumber = "";

    public static BuildInfoData? Data => Instance?._data;

    public static string AppVersion => Data?.AppVersion ?? "";

    public static string BuildNumber => Data?.BuildNumber ?? "";

    /// <summary>Build number of the previous run; empty on the first one.</summary>
    [Unused]
    public static string LastRunBuildNumber => Instance?._lastRunBuildNumber ?? "";

    /// <summary>
    /// Also true on a first run, if this build has a number; false without build information.
    /// </summary>
    [Unused]
    public static bool HasBuildNumberChanged => Data is { } data && data.BuildNumber != LastRunBuildNumber;

    protected override void OnCreated()
    {
        base.OnCreated();
        using var resource = typeof(BuildInfo).Assembly.GetManifestResourceStream(ResourceName);
        if (resource == null)
            return;
        _data = new BuildInfoData(new StreamReader(resource).ReadToEnd());
        Log.Info(_data.ToString());
        var preferences = Host.Get<Preferences>();
        // Must be read before Set below replaces it with the running build's number.
        _lastRunBuildNumber = preferences.GetText(LastRunBuildNumberKey);
        Log.Info($"Build of the previous run: {_lastRunBuildNumber}");
        preferences.Set(LastRunBuildNumberKey, _data.BuildNumber);
    }
}
