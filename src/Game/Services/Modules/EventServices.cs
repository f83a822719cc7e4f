namespace Duskroll.Services.Modules;

/// <summary>The analytics services that events are sent to. By default one recorder replaces them all.</summary>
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

    /// <summary>While false, its events are queued.</summary>
    public bool FirebaseEnabled { get; set; } = true;
}
