/*
 * Checks both keys in OnFrame and raises EscapePressed once, even if both were released in the
 * same frame.
 */
using Duskroll.Engine.Input;

namespace Duskroll.Ui;

/// Tells when the back key was released.
public sealed class EscapeHandler : Component
{
    public Action? EscapePressed { get; set; }

    protected override void OnFrame()
    {
        var devices = Host.Get<Devices>();
        if (devices.IsReleased(Key.Escape) || devices.IsReleased(Key.Back))
            EscapePressed.Raise();
    }
}
