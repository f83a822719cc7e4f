using System.Net;
using System.Net.Http;
using System.Net.Security;

namespace Duskroll.Engine.Web;

/// <summary>HTTP access of a run; all requests share one connection pool.</summary>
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
        // Callers decide how long they wait; large downloads may be slow.
        Timeout = System.Threading.Timeout.InfiniteTimeSpan,
    };

    /// <summary>Proxy for new requests; null uses the system's.</summary>
    public Uri? Proxy
    {
        get => _detour.Address;
        set => _detour.Address = value;
    }

    /// <summary>Decides about certificates that no known authority has signed. They are rejected when this is null.</summary>
    public RemoteCertificateValidationCallback? Trust { get; set; }

    internal HttpClient Client { get; }

    public void Dispose() => Client.Dispose();

    private sealed class Detour : IWebProxy
    {
        public Uri? Address { get; set; }

        public ICredentials? Credentials { get; set; }

        public Uri? GetProxy(Uri destination) => Address ?? HttpClient.DefaultProxy.GetProxy(destination);

        /// <summary>No proxy reaches the game's own servers on this machine.</summary>
        public bool IsBypassed(Uri host) => host.IsLoopback || (Address == null && HttpClient.DefaultProxy.IsBypassed(host));
    }
}
