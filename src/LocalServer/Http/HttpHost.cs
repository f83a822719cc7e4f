using System.Collections.Concurrent;
using System.Globalization;
using System.Net;
using System.Security.Cryptography.X509Certificates;
using System.Threading;
using System.Threading.Tasks;
using Microsoft.AspNetCore.Builder;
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

/// <summary>Everything that the game fetches over HTTP, on this machine. The root path answers the time, as seconds since 1970;
/// others are added by whoever has something to serve.</summary>
public sealed class HttpHost : IHttpApplication<HttpContext>, IDisposable
{
    private const int LongestBody = 64 << 10;
    private const int PartLength = 16 << 10;

    private static readonly TimeSpan _patience = TimeSpan.FromSeconds(15);

    private readonly ConcurrentDictionary<string, Func<HttpContext, string, Task>> _handlers = new();
    private readonly KestrelServer _server;
    private readonly TimeProvider _time;

    /// <summary>Port 0 takes a free one. Only an open one is there for other machines. With a certificate it speaks TLS.</summary>
    public HttpHost(TimeProvider time, int port = 0, bool isOpen = false, X509Certificate2? certificate = null)
    {
        _time = time;
        var options = new KestrelServerOptions { AddServerHeader = false };
        // Who has nothing to ask takes nobody's place, and nothing long is ever sent here.
        (options.Limits.KeepAliveTimeout, options.Limits.RequestHeadersTimeout) = (_patience, _patience);
        (options.Limits.MaxRequestBodySize, options.Limits.MaxRequestBufferSize) = (LongestBody, LongestBody);
        // What TLS needs is had only from a host that is built whole.
        if (certificate != null)
            options.ApplicationServices = new HostBuilder().ConfigureWebHost(static web => web.UseKestrel().Configure(static _ => { }))
                .Build().Services;
        options.Listen(isOpen ? IPAddress.Any : IPAddress.Loopback, port, address =>
        {
            if (certificate != null)
                address.UseHttps(certificate);
        });
        // The transport has a limit of its own: a megabyte for each line that asks and doesn't read.
        var buffers = new SocketTransportOptions { MaxReadBufferSize = LongestBody, MaxWriteBufferSize = LongestBody };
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

    /// <summary>Ends with a slash.</summary>
    public string Address { get; }

    /// <summary>Answers what is asked below a path; the handler is given the rest of it. The longest path that fits wins.</summary>
    public void Map(string path, Func<HttpContext, string, Task> handler) => _handlers["/" + path.Trim('/')] = handler;

    /// <summary>Serves the files of a folder below a path.</summary>
    public void MapFolder(string path, string folder) => Map(path, (context, file) => FolderFile.Send(context, folder, file));

    /// <summary>Sends a text in small parts: the whole would take its memory once more for each slow reader.</summary>
    public static async Task Send(HttpContext context, string type, byte[] text)
    {
        (context.Response.ContentType, context.Response.ContentLength) = (type, text.Length);
        for (var sent = 0; sent < text.Length; sent += PartLength)
            await context.Response.Body.WriteAsync(text.AsMemory(sent, Math.Min(PartLength, text.Length - sent)), context.RequestAborted);
    }

    public void Dispose()
    {
        _server.StopAsync(new CancellationToken(canceled: true)).GetAwaiter().GetResult();
        _server.Dispose();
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
        for (var end = path.Length; end > 0; end = path.LastIndexOf('/', end - 1))
        {
            if (_handlers.TryGetValue(path[..end], out var handler))
            {
                await Answer(handler, context, path[end..].TrimStart('/'));
                return;
            }
        }
        context.Response.StatusCode = StatusCodes.Status404NotFound;
    }

    private static async Task Answer(Func<HttpContext, string, Task> handler, HttpContext context, string rest)
    {
        try
        {
            await handler(context, rest);
        }
        catch (Exception e) when (!context.RequestAborted.IsCancellationRequested)
        {
            Log.Error($"Error in the answer to {context.Request.Path}", e);
            if (!context.Response.HasStarted)
                context.Response.StatusCode = StatusCodes.Status500InternalServerError;
        }
    }

    void IHttpApplication<HttpContext>.DisposeContext(HttpContext context, Exception? exception)
    {
    }
}
