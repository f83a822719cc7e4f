using Duskroll.Engine.Interface;
using Duskroll.Players;

namespace Duskroll.Ui;

/// <summary>A row or a bar about the player; it is filled like a <see cref="ProfileWindow"/>.</summary>
public abstract class ProfileWidget : Widget
{
    private readonly ProfileWatch _watch;

    protected ProfileWidget() => Components.Add(_watch = new ProfileWatch(Refresh));

    protected abstract void Refresh(LocalProfile profile);

    protected void Refresh() => _watch.Refresh();
}
