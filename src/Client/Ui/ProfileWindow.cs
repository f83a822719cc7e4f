using Duskroll.Players;

namespace Duskroll.Ui;

/// A window about the player. It doesn't subscribe to anything: <see cref="Refresh(LocalProfile)"/> shows the whole state.
public abstract class ProfileWindow : Window
{
    private readonly ProfileWatch _watch;

    protected ProfileWindow() => Components.Add(_watch = new ProfileWatch(Refresh));

    /// Fills what the window holds, when it opens and in the frame after any change.
    protected abstract void Refresh(LocalProfile profile);

    /// Asks for it, for instance when the player chose another tab.
    protected void Refresh() => _watch.Refresh();
}
