namespace Duskroll.Services.Modules;

/// <summary>The services outside that a run tells its events. One recorder stands in for all.</summary>
public sealed class EventServices(EventRecorder recorder)
{
    public EventServices() : this(new EventRecorder())
    {
    }

    public EventRecorder Recorder { get; } = recorder;

    public IFirebaseAnalytics Firebase { get; set; } = recorder;

    public IFacebookEvents Facebook { get; set; } = recorder;

    public IAppsFlyer AppsFlyer { get; set; } = recorder;

    public IThinkingData ThinkingData { get; set; } = recorder;

    /// <summary>Until then its events wait.</summary>
    public bool FirebaseEnabled { get; set; } = true;
}
