using System.Net.Http;
using System.Threading;
using System.Threading.Tasks;

namespace Duskroll.Engine.Web;

/// <summary>An HTTP request. Runs on network threads and completes on the host's thread, with a response, an HTTP error or a network
/// error.</summary>
public sealed class WebRequest : Operation, IDisposable
{
    // For responses of unknown length, progress approaches 1 and is half of it after this many bytes.
    private const float UnknownHalf = 65536;

    private readonly Host _host = Host.Current;
    private readonly CancellationTokenSource _abort = new();
    private readonly Dictionary<string, string> _responseHeaders = new(StringComparer.OrdinalIgnoreCase);
    private long _received;
    private long _length = -1;
    private int _statusCode;
    private bool _sent;

    public WebRequest(string address, DownloadHandler? handler = null)
    {
        Address = address;
        Handler = handler ?? new BytesDownload();
    }

    public string Address { get; }

    public string Method { get; init; } = "GET";

    public Dictionary<string, string> Headers { get; } = [];

    /// <summary>The request body. Set its type with the Content-Type header.</summary>
    public byte[]? Body { get; init; }

    public DownloadHandler Handler { get; set; }

    /// <summary>The response body, when the handler keeps it in memory.</summary>
    public byte[] Data => (Handler as BytesDownload)?.Data ?? [];

    public string Text => (Handler as BytesDownload)?.Text ?? "";

    /// <summary>HTTP status; 0 until the server responds.</summary>
    public int StatusCode => Volatile.Read(ref _statusCode);

    public long DownloadedBytes => Interlocked.Read(ref _received);

    /// <summary>1 once the server has begun to respond.</summary>
    [Unused]
    public float UploadProgress => StatusCode > 0 ? 1 : 0;

    public override float Progress
    {
        get
        {
            if (IsDone)
                return 1;
            var (received, length) = (DownloadedBytes, Interlocked.Read(ref _length));
            return length > 0 ? Math.Min(1, received / (float)length) : received / (received + UnknownHalf);
        }
    }

    /// <summary>True when there was no complete response; see <see cref="Error"/>.</summary>
    public bool IsNetworkError => Error != "";

    /// <summary>True when the server responded with an error status.</summary>
    public bool IsHttpError => StatusCode >= 400;

    public bool IsSuccess => IsDone && !IsNetworkError && !IsHttpError;

    public string Error { get; private set; } = "";

    /// <summary>Valid once the request is done.</summary>
    [Unused]
    public IReadOnlyDictionary<string, string> ResponseHeaders => _responseHeaders;

    public WebRequest Send()
    {
        if (_sent)
            throw new InvalidOperationException($"{Address} was asked already");
        _sent = true;
        var client = _host.Get<WebAccess>().Client;
        Task.Run(async () =>
        {
            var error = await Run(client);
            _host.Post(() => End(error));
        });
        return this;
    }

    /// <summary>Cancels the request; it ends with a network error.</summary>
    public void Abort()
    {
        _abort.Cancel();
        End("Request aborted");
    }

    public void Dispose()
    {
        if (_sent)
            Abort();
    }

    private void End(string error)
    {
        if (IsDone)
            return;
        Error = error;
        Finish();
    }

    private async Task<string> Run(HttpClient client)
    {
        try
        {
            if (Handler.TryServe())
            {
                Volatile.Write(ref _statusCode, 200);
                return "";
            }
            if (!Uri.TryCreate(Address, UriKind.Absolute, out var address) || address.Scheme is not ("http" or "https"))
                return $"'{Address}' is no web address";
            using var message = Message(address);
            using var answer = await client.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, _abort.Token);
            foreach (var (name, values) in answer.Headers.Concat(answer.Content.Headers))
                _responseHeaders[name] = string.Join(", ", values);
            Interlocked.Exchange(ref _length, answer.Content.Headers.ContentLength ?? -1);
            Volatile.Write(ref _statusCode, (int)answer.StatusCode);
            // An error page must not reach a handler that expects a file.
            if (!answer.IsSuccessStatusCode && Handler is not BytesDownload)
                return "";
            await Receive(await answer.Content.ReadAsStreamAsync(_abort.Token));
            return "";
        }
        // The host may be disposed before the request starts.
        catch (Exception e) when (e is HttpRequestException or IOException or OperationCanceledException or InvalidDataException
            or UnauthorizedAccessException or ObjectDisposedException)
        {
            return e.Message;
        }
        catch (Exception e)
        {
            // The query string may contain secrets.
            Log.Error($"Error in the request for {Address.Split('?')[0]}", e);
            return e.Message;
        }
    }

    private HttpRequestMessage Message(Uri address)
    {
        var message = new HttpRequestMessage(new HttpMethod(Method), address);
        if (Body != null)
            message.Content = new ByteArrayContent(Body);
        foreach (var (name, value) in Headers)
        {
            if (!message.Headers.TryAddWithoutValidation(name, value))
                message.Content?.Headers.TryAddWithoutValidation(name, value);
        }
        return message;
    }

    private async Task Receive(Stream body)
    {
        var whole = false;
        try
        {
            await using (var target = Handler.Begin())
            {
                var buffer = new byte[81920];
                for (int count; (count = await body.ReadAsync(buffer, _abort.Token)) > 0;)
                {
                    await target.WriteAsync(buffer.AsMemory(0, count), _abort.Token);
                    Interlocked.Add(ref _received, count);
                }
            }
            Handler.End();
            whole = true;
        }
        finally
        {
            if (!whole)
                Handler.Drop();
        }
    }
}
