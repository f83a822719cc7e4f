namespace Duskroll.Engine.Input;

/// <summary>The clipboard. The window provides the system's; without a window, copied text stays in the game.</summary>
public interface IClipboard
{
    string Text { get; set; }

    /// <summary>The host's clipboard: the system's if there is one.</summary>
    static IClipboard Of(Host host) => host.Has<IClipboard>() ? host.Get<IClipboard>() : host.Get<LocalClipboard>();
}
