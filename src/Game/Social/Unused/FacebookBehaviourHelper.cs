/*
 * Downloads queued addresses with at most ten requests at a time. Download only adds to the queue;
 * OnFrame starts routines while connections are free, and the end of a routine frees its
 * connection.
 */
using System.Collections;
using Duskroll.Core.Managers;
using Duskroll.Engine.Web;
using Duskroll.Social.Linking;

namespace Duskroll.Social.Unused;

/// <summary>Download queue for pictures, with a limited number of connections.</summary>
public sealed class FacebookBehaviourHelper : AutoCreateManager<FacebookBehaviourHelper>
{
    public const int MaxConnections = 10;

    private readonly Queue<DownloadTask> _downloads = [];
    private int _numConnections;

    /// <summary>
    /// Without an instance the download is dropped and the callback isn't called.
    /// </summary>
    public static void Download(string url, Action<WebRequest> result) => Instance?._downloads.Enqueue(new(url, result));

    protected override void OnFrame()
    {
        while (_numConnections < MaxConnections && _downloads.TryDequeue(out var next))
        {
            _numConnections++;
            StartRoutine(Run(next), _ => _numConnections--);
        }
    }

    private static IEnumerator Run(DownloadTask task)
    {
        using var request = new WebRequest(task.Url).Send();
        yield return request;
        // The request is disposed once the callback returns, so the callback must read the data
        // before that.
        task.Result(request);
    }

    public sealed record DownloadTask(string Url, Action<WebRequest> Result);
}
