using System.Collections.Concurrent;
using System.Globalization;
using System.Net;
using System.Security.Cryptography.X509Certificates;
using System.Threading;
using System.Threading.Tasks;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;
using Microsoft.Extensions.Hosting;
using Microsoft.Extensions.Logging.Abstractions;
using Microsoft.Extensions.Options;

namespace Duskroll.LocalServer.Http;

/// <summary>The HTTP server for everything that the game fetches. The root path returns the time, in seconds since 1970; handlers are added
/// for others.</summary>
public sealed class HttpHost : IHttpApplication<HttpContext>, IDisposable
{
    private const int MaxBodySize = 64 << 10;
    private const int ChunkSize = 16 << 10;

    private static readonly TimeSpan _patience = TimeSpan.FromSeconds(15);

    private readonly ConcurrentDictionary<string, Func<HttpContext, string, Task>> _handlers = new();
    private readonly ConnectionLimiter _limiter;
    private readonly KestrelServer _server;
    private readonly TimeProvider _time;

    /// <summary>Port 0 picks a free one. Other machines can only connect when <paramref name="isOpen"/> is set. With a certificate it uses
    /// TLS.</summary>
    public HttpHost(TimeProvider time, int port = 0, bool isOpen = false, X509Certificate2? certificate = null)
    {
        (_time, _limiter) = (time, new ConnectionLimiter(time));
        var options = new KestrelServerOptions { AddServerHeader = false };
        // Idle connections are closed soon, and no large request is expected.
        (options.Limits.KeepAliveTimeout, options.Limits.RequestHeadersTimeout) = (_patience, _patience);
        (options.Limits.MaxRequestBodySize, options.Limits.MaxRequestBufferSize) = (MaxBodySize, MaxBodySize);
        // The services for TLS only come with a complete host.
        if (certificate != null)
            options.ApplicationServices = new HostBuilder().ConfigureWebHost(static web => web.UseKestrel().Configure(static _ => { }))
                .Build().Services;
        options.Listen(isOpen ? IPAddress.Any : IPAddress.Loopback, port, address =>
        {
            address.Use(next => line => Admit(line, next));
            if (certificate != null)
                address.UseHttps(certificate);
        });
        // By default the transport buffers a megabyte for each client that doesn't read.
        var buffers = new SocketTransportOptions { MaxReadBufferSize = MaxBodySize, MaxWriteBufferSize = MaxBodySize };
        var transport = new SocketTransportFactory(Options.Create(buffers), NullLoggerFactory.Instance);
        _server = new KestrelServer(Options.Create(options), transport, NullLoggerFactory.Instance);
        try
        {
            _server.StartAsync(this, CancellationToken.None).GetAwaiter().GetResult();
        }
        catch (IOException e)
        {
            throw TcpPort.Fault(port, e.InnerException ?? e);
        }
        Address = _server.Features.GetRequiredFeature<IServerAddressesFeature>().Addresses.First() + "/";
    }

    /// <summary>Base address, with a trailing slash.</summary>
    public string Address { get; }

    /// <summary>Handles all requests below a path; the handler receives the rest of it. The longest matching path wins.</summary>
    public void Map(string path, Func<HttpContext, string, Task> handler) => _handlers["/" + path.Trim('/')] = handler;

    /// <summary>Serves the files of a folder below a path.</summary>
    public void MapFolder(string path, string folder) => Map(path, (context, file) => FolderFile.Send(context, folder, file));

    /// <summary>Sends a text in chunks. Sent as a whole, it would be copied for each slow client.</summary>
    public static async Task Send(HttpContext context, string type, byte[] text)
    {
        (context.Response.ContentType, context.Response.ContentLength) = (type, text.Length);
        for (var sent = 0; sent < text.Length; sent += ChunkSize)
            await context.Response.Body.WriteAsync(text.AsMemory(sent, Math.Min(ChunkSize, text.Length - sent)), context.RequestAborted);
    }

    public void Dispose()
    {
        _server.StopAsync(new CancellationToken(canceled: true)).GetAwaiter().GetResult();
        _server.Dispose();
    }

    private async Task Admit(ConnectionContext line, ConnectionDelegate next)
    {
        var address = ((IPEndPoint)line.RemoteEndPoint!).Address;
        if (!_limiter.TryEnter(address))
        {
            line.Abort();
            return;
        }
        try
        {
            await next(line);
        }
        finally
        {
            _limiter.Leave(address);
        }
    }

    HttpContext IHttpApplication<HttpContext>.CreateContext(IFeatureCollection contextFeatures) => new DefaultHttpContext(contextFeatures);

    async Task IHttpApplication<HttpContext>.ProcessRequestAsync(HttpContext context)
    {
        var path = context.Request.Path.Value ?? "/";
        if (path == "/")
        {
            await context.Response.WriteAsync(_time.GetUtcNow().ToUnixTimeSeconds().ToString(CultureInfo.InvariantCulture));
            return;
        }
        // Strangers can send paths with thousands of slashes, so not every beginning of a path is looked up.
        var place = _handlers.Keys.Where(known => IsAtOrBelow(path, known)).MaxBy(static known => known.Length);
        if (place != null)
            await Answer(_handlers[place], context, path[place.Length..].TrimStart('/'));
        else
            context.Response.StatusCode = StatusCodes.Status404NotFound;
    }

    private static bool IsAtOrBelow(string path, string place) =>
        path.StartsWith(place, StringComparison.Ordinal) && (path.Length == place.Length || path[place.Length] == '/');

    private static async Task Answer(Func<HttpContext, string, Task> handler, HttpContext context, string rest)
    {
        try
        {
            await handler(context, rest);
        }
        catch (Exception e) when (!context.RequestAborted.IsCancellationRequested)
        {
            Log.Error($"Error in the response to {context.Request.Path}", e);
            if (!context.Response.HasStarted)
                context.Response.StatusCode = StatusCodes.Status500InternalServerError;
        }
    }

    void IHttpApplication<HttpContext>.DisposeContext(HttpContext context, Exception? exception)
    {
    }
}
