using System.Net;
using System.Net.Http;
using System.Net.Security;

namespace Duskroll.Engine.Web;

/// <summary>A run's way to the web: one pool of connections for all its requests.</summary>
public sealed class WebAccess : IDisposable
{
    private readonly Detour _detour = new();

    public WebAccess() => Client = new HttpClient(new SocketsHttpHandler
    {
        SslOptions =
        {
            RemoteCertificateValidationCallback = (sender, certificate, chain, errors) => errors == SslPolicyErrors.None
                || Trust?.Invoke(sender, certificate, chain, errors) == true,
        },
        AutomaticDecompression = DecompressionMethods.All,
        ConnectTimeout = TimeSpan.FromSeconds(30),
        Proxy = _detour,
    })
    {
        // A slow download is no failed one; whoever waits decides how long.
        Timeout = System.Threading.Timeout.InfiniteTimeSpan,
    };

    /// <summary>The proxy that later requests go through; the system's when none is set.</summary>
    public Uri? Proxy
    {
        get => _detour.Address;
        set => _detour.Address = value;
    }

    /// <summary>Asked about servers whose certificates nobody known has signed; without it they are refused.</summary>
    public RemoteCertificateValidationCallback? Trust { get; set; }

    internal HttpClient Client { get; }

    public void Dispose() => Client.Dispose();

    private sealed class Detour : IWebProxy
    {
        public Uri? Address { get; set; }

        public ICredentials? Credentials { get; set; }

        public Uri? GetProxy(Uri destination) => Address ?? HttpClient.DefaultProxy.GetProxy(destination);

        public bool IsBypassed(Uri host) => Address == null && HttpClient.DefaultProxy.IsBypassed(host);
    }
}
