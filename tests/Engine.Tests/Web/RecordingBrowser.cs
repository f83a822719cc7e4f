using Duskroll.Engine.Web;

namespace Duskroll.Engine.Tests.Web;

/// Opens nothing, and knows what it was to open last.
public sealed class RecordingBrowser : Browser
{
    public string? Opened { get; private set; }

    protected override bool Launch(string address)
    {
        Opened = address;
        return true;
    }
}
