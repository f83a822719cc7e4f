namespace Duskroll.Engine.Web;

/// <summary>Takes what a request downloads. All of it runs on a network thread; its result is read once the request is done.</summary>
public abstract class DownloadHandler
{
    /// <summary>Takes the answer from where it is already, if it is; then nothing is sent.</summary>
    protected internal virtual bool TryServe() => false;

    /// <summary>What the answer's bytes are written to.</summary>
    protected internal abstract Stream Begin();

    /// <summary>All bytes are written. Throws an <see cref="InvalidDataException"/> when they are not what was expected.</summary>
    protected internal abstract void End();

    /// <summary>The download was cut off.</summary>
    protected internal virtual void Drop() { }
}
