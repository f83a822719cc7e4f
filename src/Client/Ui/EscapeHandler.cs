using Duskroll.Engine.Input;

namespace Duskroll.Ui;

/// <summary>Tells when the back key was released, but not while somebody else has the way back: the server put the player out.</summary>
public sealed class EscapeHandler : Component
{
    public Action? EscapePressed { get; set; }

    protected override void OnFrame()
    {
        var devices = Host.Get<Devices>();
        if (!App.UserKicked && (devices.IsReleased(Key.Escape) || devices.IsReleased(Key.Back)))
            EscapePressed.Raise();
    }
}
