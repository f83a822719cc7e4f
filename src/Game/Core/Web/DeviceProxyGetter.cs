using System.Globalization;
using Duskroll.Engine.Storage;

namespace Duskroll.Core.Web;

/// <summary>The proxy from the device's settings for the game.</summary>
public sealed class DeviceProxyGetter : IProxyGetter
{
    private readonly Preferences _system = Host.Current.Get<Preferences>();

    public string Name => _system.GetText("http.proxyHost");

    public int Port => _system.GetText("http.proxyPort") is { Length: > 0 } port ? int.Parse(port, CultureInfo.InvariantCulture) : -1;
}
