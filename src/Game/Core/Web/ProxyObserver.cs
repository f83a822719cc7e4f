using Duskroll.Engine.Web;

namespace Duskroll.Core.Web;

/// <summary>Sets the device's proxy for web requests, and updates it when the game resumes.</summary>
public sealed class ProxyObserver : AutoCreateManager<ProxyObserver>
{
    public IProxyGetter ProxyGetter { get; set; } = new NullProxyGetter();

    /// <summary>Call this once at the start of a run.</summary>
    public static void Initialize()
    {
        if (Instance is not { } observer)
            return;
        observer.ProxyGetter = new DeviceProxyGetter();
        observer.SetupProxy();
    }

    /// <summary>Without a valid proxy in the settings nothing is changed.</summary>
    public void SetupProxy()
    {
        try
        {
            var (name, port) = (ProxyGetter.Name, ProxyGetter.Port);
            if (name != "")
                Host.Get<WebAccess>().Proxy = new Uri(port == -1 ? $"http://{name}" : $"http://{name}:{port}");
        }
        catch (Exception e) when (e is FormatException or OverflowException)
        {
            Log.Warning($"The settings name no valid proxy: {e.Message}");
        }
    }

    protected override void OnResumed() => SetupProxy();
}
