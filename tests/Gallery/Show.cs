using Duskroll.Desktop;
using Duskroll.Desktop.Native;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Input;

namespace Duskroll.Gallery;

/// Shows pages in a window, each in a run of its own so that none sees what another left behind.
public sealed class Show(NativeWindow window) : IDisposable
{
    private Host? _host;
    private GameLoop? _loop;

    /// The quality level of pages opened from now on.
    public int Quality { get; set; } = 2;

    /// Opens a page and steps it in its own time until it is worth looking at; answers its picture.
    public Texture Take(GalleryPage page)
    {
        var time = new ManualTime();
        Open(page, time);
        var end = page.ShotAfter;
        for (var passed = 0f; passed <= end; passed += 1 / 60f)
        {
            time.Advance(TimeSpan.FromSeconds(1 / 60.0));
            _loop!.RunFrame();
        }
        return _loop!.Capture();
    }

    /// Lets a person look at pages; the arrow keys go through them.
    public void Browse(GalleryPage page)
    {
        var index = Pages.All.ToList().IndexOf(page);
        while (true)
        {
            Open(Pages.All[index], TimeProvider.System);
            Log.Info($"{Pages.All[index].Name} ({index + 1} of {Pages.All.Count})");
            var way = 0;
            _host!.Hook(FramePhase.Layout, () => way = ReadArrows());
            while (way == 0)
            {
                if (!_loop!.RunFrame())
                    return;
            }
            index = (index + way + Pages.All.Count) % Pages.All.Count;
        }
    }

    public void Dispose() => Close();

    private int ReadArrows()
    {
        return 0;
    }

    private void Open(GalleryPage page, TimeProvider time)
    {
        Close();
        _host = new Host(time);
        using var _ = _host.Enter();
        _host.Get<Graphics>().Level = Quality;
        _loop = new GameLoop(_host, window);
        _host.Scenes.Register(page.Name, page.Make);
        _host.Scenes.Load(page.Name);
    }

    private void Close()
    {
        _loop?.Dispose();
        _host?.Dispose();
        (_loop, _host) = (null, null);
    }
}
