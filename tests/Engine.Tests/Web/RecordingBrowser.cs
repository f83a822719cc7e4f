using Duskroll.Engine.Web;

namespace Duskroll.Engine.Tests.Web;

/// <summary>Records the last address instead of opening it.</summary>
public sealed class RecordingBrowser : Browser
{
    public string? Opened { get; private set; }

    protected override void Launch(string address, Action? failed) => Opened = address;
}
