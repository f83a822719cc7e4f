namespace Duskroll.Engine.Web;

/// Takes what a request downloads. All of it runs on a network thread; its result is read once the request is done.
public abstract class DownloadHandler
{
    /// Takes the answer from where it is already, if it is; then nothing is sent.
    protected internal virtual bool TryServe() => false;

    /// What the answer's bytes are written to.
    protected internal abstract Stream Begin();

    /// All bytes are written. Throws an <see cref="InvalidDataException"/> when they are not what was expected.
    protected internal abstract void End();

    /// The download was cut off.
    protected internal virtual void Drop() { }
}
