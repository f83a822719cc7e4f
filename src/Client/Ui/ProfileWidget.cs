using Duskroll.Engine.Interface;
using Duskroll.Players;

namespace Duskroll.Ui;

/// <summary>Base of widgets that show the player's profile. Works like <see cref="ProfileWindow"/>.</summary>
public abstract class ProfileWidget : Widget
{
    private readonly ProfileWatch _watch;

    protected ProfileWidget() => Components.Add(_watch = new ProfileWatch(Refresh));

    protected abstract void Refresh(LocalProfile profile);

    protected void Refresh() => _watch.Refresh();
}
