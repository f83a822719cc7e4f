using Duskroll.Engine.Storage;

namespace Duskroll.Core;

/// <summary>Which build this is, and which one ran before it.</summary>
public sealed class BuildInfo : AutoCreateManager<BuildInfo>
{
    private const string ResourceName = "BuildInfo";
    private const string LastRunBuildNumberKey = "LastRunBuildNumber";

    private BuildInfoData? _data;
    private string _lastRunBuildNumber = "";

    public static BuildInfoData? Data => Instance?._data;

    public static string AppVersion => Data?.AppVersion ?? "";

    public static string BuildNumber => Data?.BuildNumber ?? "";

    /// <summary>Empty on the first run.</summary>
    [Unused]
    public static string LastRunBuildNumber => Instance?._lastRunBuildNumber ?? "";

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
        _lastRunBuildNumber = preferences.GetText(LastRunBuildNumberKey);
        Log.Info($"Before this, build {_lastRunBuildNumber} ran");
        preferences.Set(LastRunBuildNumberKey, _data.BuildNumber);
        preferences.Save();
    }
}
