using Duskroll.Engine.Web;

namespace Duskroll.Engine.Tests.Web;

/// <summary>Opens nothing, and knows what it was to open last.</summary>
public sealed class RecordingBrowser : Browser
{
    public string? Opened { get; private set; }

    protected override void Launch(string address, Action? failed) => Opened = address;
}
