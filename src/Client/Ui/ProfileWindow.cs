using Duskroll.Players;

namespace Duskroll.Ui;

/// <summary>A window about the player. It doesn't subscribe to anything: <see cref="Refresh(LocalProfile)"/> shows the whole
/// state.</summary>
public abstract class ProfileWindow : Window
{
    private readonly ProfileWatch _watch;

    protected ProfileWindow() => Components.Add(_watch = new ProfileWatch(Refresh));

    /// <summary>Fills what the window holds, when it opens and in the frame after any change.</summary>
    protected abstract void Refresh(LocalProfile profile);

    /// <summary>Asks for it, for instance when the player chose another tab.</summary>
    protected void Refresh() => _watch.Refresh();
}
