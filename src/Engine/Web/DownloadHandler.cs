namespace Duskroll.Engine.Web;

/// <summary>Receives the body of a response. Runs on a network thread; read its result after the request is done.</summary>
public abstract class DownloadHandler
{
    /// <summary>Provides the result from a cache. Returns true to skip the request.</summary>
    protected internal virtual bool TryServe() => false;

    /// <summary>Returns the stream to which the body is written.</summary>
    protected internal abstract Stream Begin();

    /// <summary>Called after the whole body was written. Throws an <see cref="InvalidDataException"/> when it isn't valid.</summary>
    protected internal abstract void End();

    /// <summary>Called when the download was interrupted.</summary>
    protected internal virtual void Drop() { }
}
