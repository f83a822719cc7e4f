using Duskroll.Players;

namespace Duskroll.Ui;

/// <summary>Base of windows that show the player's profile. They need no event subscriptions: <see cref="Refresh(LocalProfile)"/> always
/// shows the whole state.</summary>
public abstract class ProfileWindow : Window
{
    private readonly ProfileWatch _watch;

    protected ProfileWindow() => Components.Add(_watch = new ProfileWatch(Refresh));

    /// <summary>Shows the state. Called when the window opens and when the profile has changed.</summary>
    protected abstract void Refresh(LocalProfile profile);

    /// <summary>Requests a refresh, for example after the player has selected another tab.</summary>
    protected void Refresh() => _watch.Refresh();
}
