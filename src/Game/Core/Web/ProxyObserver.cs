using Duskroll.Engine.Web;

namespace Duskroll.Core.Web;

/// <summary>Lets the game's requests go through the device's proxy, and looks again whenever the game comes back from a pause.</summary>
public sealed class ProxyObserver : AutoCreateManager<ProxyObserver>
{
    public IProxyGetter ProxyGetter { get; set; } = new NullProxyGetter();

    /// <summary>Called once at the start of a run.</summary>
    public static void Initialize()
    {
        if (Instance is not { } observer)
            return;
        observer.ProxyGetter = new DeviceProxyGetter();
        observer.SetupProxy();
    }

    /// <summary>Without a proxy's name all stays as it is.</summary>
    public void SetupProxy()
    {
        var (name, port) = (ProxyGetter.Name, ProxyGetter.Port);
        if (name != "")
            Host.Get<WebAccess>().Proxy = new Uri(port == -1 ? $"http://{name}" : $"http://{name}:{port}");
    }

    protected override void OnResumed() => SetupProxy();
}
