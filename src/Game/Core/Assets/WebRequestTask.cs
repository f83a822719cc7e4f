using System.Globalization;
using Duskroll.Engine.Assets;
using Duskroll.Engine.Web;

namespace Duskroll.Core.Assets;

/// <summary>A web request as a task. It is sent by <see cref="Send"/>, so that callers can subscribe to it before.</summary>
public class WebRequestTask : DownloadTask<WebRequestTask>
{
    public WebRequestTask(WebRequest request) : base(request, request.Handler is BundleDownload { IsCached: true })
    {
    }

    public override long StatusCode => HasTimedOut ? 408 : Request.StatusCode;

    /// <summary>Receives the response's data.</summary>
    public DownloadHandler DownloadHandler
    {
        get => Request.Handler;
        set => Request.Handler = value;
    }

    [Unused]
    public static WebRequestTask Get(string uri) => new(new WebRequest(uri));

    [Unused]
    public static WebRequestTask GetAssetBundle(string uri, uint crc = 0) => Get(uri, null, crc);

    /// <summary>Loads a bundle from the cache, or downloads it.</summary>
    public static WebRequestTask GetAssetBundle(string uri, string hash, uint crc) => Get(uri, hash, crc);

    [Unused]
    public static WebRequestTask GetAssetBundle(string uri, int version, uint crc) =>
        Get(uri, version.ToString(CultureInfo.InvariantCulture), crc);

    public WaitSendTask Send() => new(Request.Send());

    protected override bool ShouldObserveException(Exception error) =>
        error is not WebRequestException && base.ShouldObserveException(error);

    private protected override Exception ErrorOf(int statusCode, string message) => new WebRequestException(statusCode, message);

    private protected override Exception ErrorOf(WebRequest request) => new WebRequestException(request);

    private static WebRequestTask Get(string uri, string? version, uint crc) =>
        new(new WebRequest(uri, new BundleDownload(uri, version, crc)));

    /// <summary>Finishes when the request has succeeded or failed.</summary>
    public sealed class WaitSendTask(WebRequest request) : AsyncOperationTask<WebRequest>(request);
}
