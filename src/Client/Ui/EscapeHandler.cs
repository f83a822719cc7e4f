using Duskroll.Engine.Input;

namespace Duskroll.Ui;

/// <summary>Reports when the back key is released, unless the server has kicked the player.</summary>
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
