namespace Duskroll.Engine.Input;

/// <summary>The system's clipboard. The window puts its own into the host; without one, copied text stays inside the game.</summary>
public interface IClipboard
{
    string Text { get; set; }

    /// <summary>The system's, or one of the run's own where there is none.</summary>
    static IClipboard Of(Host host) => host.Has<IClipboard>() ? host.Get<IClipboard>() : host.Get<LocalClipboard>();
}
