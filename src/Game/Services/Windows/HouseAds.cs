using Duskroll.Engine.Platform;

namespace Duskroll.Services.Windows;

/// Where no network brings advertisements, the game shows films of its own, and pays for them all the same.
public sealed class HouseAds(Host host) : IAds
{
    private HouseFilm? _running;

    public bool IsReady(IAds.AdKind kind) => kind == IAds.AdKind.Rewarded && !_running.Exists();

    public void Show(IAds.AdKind kind, Action<bool> ended)
    {
        if (!IsReady(kind))
        {
            ended(false);
            return;
        }
        _running = new HouseFilm { Ended = ended };
        host.Scenes.Current.Add(_running);
    }
}
