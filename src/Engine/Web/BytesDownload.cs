/*
 * Collects a response body in memory and publishes it in Data once it is complete.
 */
using System.Text;

namespace Duskroll.Engine.Web;

/// <summary>Keeps the response body in memory.</summary>
public sealed class BytesDownload : DownloadHandler
{
    private readonly MemoryStream _received = new();

    public byte[] Data { get; private set; } = [];

    public string Text => Encoding.UTF8.GetString(Data);

    protected internal override Stream Begin() => _received;

    /// <summary>
    /// ToArray works even though WebRequest has already disposed the stream.
    /// </summary>
    protected internal override void End() => Data = _received.ToArray();
}
