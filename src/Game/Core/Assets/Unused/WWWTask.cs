/*
 * Wraps a web request in a download task and offers the response as text, bytes, bundle, texture
 * or sound, read from the request on each access. Status and progress take a detour: Finish and
 * Throw record the status before they call the base class, and ReadProgress holds the progress at
 * 0 until data arrive.
 */
using System.Text;
using Duskroll.Engine.Assets;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Sound;
using Duskroll.Engine.Web;

namespace Duskroll.Core.Assets.Unused;

/// <summary>A web request that is sent on creation, with its response converted on access.</summary>
public class WWWTask : DownloadTask<WWWTask>
{
    private bool _progressHack;
    /// <summary>
    /// Stays -1 until the task succeeds or throws a WWWException.
    /// </summary>
    private long _statusCode = -1;

    /// <summary>
    /// Doesn't send: the other constructors and LoadFromCacheOrDownload pass a request that they
    /// have already sent.
    /// </summary>
    public WWWTask(WebRequest www) : base(www, www.Handler is BundleDownload { IsCached: true })
    {
    }

    public WWWTask(string url, byte[]? postData = null, IEnumerable<KeyValuePair<string, string>>? headers = null)
        : this(Post(url, postData, headers ?? []))
    {
    }

    public WWWTask(string url, IReadOnlyDictionary<string, string> form)
        : this(url,
            Encoding.UTF8.GetBytes(
                string.Join('&', form.Select(f => $"{System.Net.WebUtility.UrlEncode(f.Key)}={System.Net.WebUtility.UrlEncode(f.Value)}"))),
            [new("Content-Type", "application/x-www-form-urlencoded")])
    {
    }

    public override long StatusCode => _statusCode;

    /// <summary>
    /// Without the flag this is 0, or 1 once the request has finished without a fault, as a short
    /// download may do before any partial progress was read.
    /// </summary>
    public override float Progress => _progressHack ? base.Progress : IsFinished && !IsFaulted ? 1 : 0;

    public string Url => Request.Address;

    public string Text => Request.Text;

    public byte[] Bytes => Request.Data;

    public int BytesDownloaded => (int)DownloadedBytes;

    public float UploadProgress => Request.UploadProgress;

    public IReadOnlyDictionary<string, string> ResponseHeaders => Request.ResponseHeaders;

    public Bundle? AssetBundle => (Request.Handler as BundleDownload)?.Bundle;

    public Texture? Texture => Host.Current.Get<AssetStore>().Read<Texture>(Url, Bytes);

    public AudioClip? AudioClip => WaveFile.Read(Bytes, Url);

    public static WWWTask LoadFromCacheOrDownload(string url, int version, uint crc = 0) =>
        LoadFromCacheOrDownload(url, version.ToString(System.Globalization.CultureInfo.InvariantCulture), crc);

    public static WWWTask LoadFromCacheOrDownload(string url, string hash, uint crc = 0) =>
        new(new WebRequest(url, new BundleDownload(url, hash, crc)).Send());

    protected override void Finish(bool ranToCompletion)
    {
        // Each success counts as 200, whatever the server's exact status was.
        if (ranToCompletion)
            _statusCode = 200;
        base.Finish(ranToCompletion);
    }

    protected override void Throw(Exception error)
    {
        // An error text of "404 NotFound" gives 404, one that doesn't start with a number gives 0.
        // Other exceptions leave the status as it is.
        if (error is WWWException { StatusCode: var code })
            _statusCode = code;
        base.Throw(error);
    }

    protected override bool ShouldObserveException(Exception error) => error is not WWWException && base.ShouldObserveException(error);

    /// <summary>Reports 0 until data arrive: a request that is still waiting has a progress of 0 or 0.5.</summary>
    private protected override float ReadProgress()
    {
        var progress = base.ReadProgress();
        if (_progressHack)
            return progress;
        // The reading that sets the flag is itself still reported as 0: readings of 0, 0.5, 0.6
        // and 0.7 come out as 0, 0, 0 and 0.7.
        _progressHack = progress is not (0 or 0.5f);
        return 0;
    }

    private protected override Exception ErrorOf(int statusCode, string message) => new WWWException(statusCode, message);

    private protected override Exception ErrorOf(WebRequest request) => new WWWException(request);

    private static WebRequest Post(string url, byte[]? data, IEnumerable<KeyValuePair<string, string>> headers)
    {
        // Only null makes a GET; an empty array is still posted.
        var request = new WebRequest(url) { Method = data == null ? "GET" : "POST", Body = data };
        foreach (var (name, value) in headers)
            request.Headers[name] = value;
        return request.Send();
    }
}
