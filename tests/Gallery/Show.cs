using Duskroll.Desktop;
using Duskroll.Desktop.Native;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Storage;
using Duskroll.Shell;

namespace Duskroll.Gallery;

/// <summary>Opens gallery pages in a window. Each has a host of its own, so that pages can't affect each other.</summary>
public sealed class Show(NativeWindow window) : IDisposable
{
    /// <summary>The open page's host.</summary>
    public Host? Host { get; private set; }

    public GameLoop? Loop { get; private set; }

    /// <summary>Quality level for pages that are opened from now on.</summary>
    public int Quality { get; set; } = 2;

    /// <summary>Language for pages that are opened from now on; null for the system's.</summary>
    public string? Language { get; set; }

    /// <summary>Opens a page, runs it until its <see cref="GalleryPage.ShotAfter"/>, and returns a screenshot.</summary>
    public Texture Take(GalleryPage page) => Film(page, page.ShotAfter, page.ShotAfter).First();

    /// <summary>Takes a screenshot every few seconds of the page's time.</summary>
    public IEnumerable<Texture> Film(GalleryPage page, float every, float length)
    {
        var time = new ManualTime();
        Open(page, time);
        for (var (passed, next) = (0f, every); next <= length; next += every)
        {
            for (; passed < next; passed += 1 / 60f)
            {
                time.Advance(TimeSpan.FromSeconds(1 / 60.0));
                Host!.Step();
            }
            Loop!.RunFrame();
            yield return Loop.Capture();
        }
    }

    /// <summary>Shows pages interactively; the arrow keys switch between them. The page is opened again when its code changes.</summary>
    public void Browse(GalleryPage page)
    {
        var index = Pages.All.ToList().IndexOf(page);
        while (true)
        {
            Open(Pages.All[index], TimeProvider.System);
            Console.WriteLine($"{Pages.All[index].Name} ({index + 1} of {Pages.All.Count})");
            var way = 0;
            while (way == 0 && !HotReload.TakeChange())
            {
                if (!Loop!.RunFrame())
                    return;
                way = ReadArrows(Host!.Get<Devices>());
            }
            index = (index + way + Pages.All.Count) % Pages.All.Count;
        }
    }

    public void Dispose() => Close();

    private static int ReadArrows(Devices devices) =>
        devices.IsPressed(Key.Right) || devices.IsPressed(Key.Down) ? 1 : devices.IsPressed(Key.Left) || devices.IsPressed(Key.Up) ? -1 : 0;

    /// <summary>Opens a page. The caller steps its host.</summary>
    public void Open(GalleryPage page, TimeProvider time)
    {
        Close();
        Host = new Host(time);
        using var _ = Host.Enter();
        Host.Get<Graphics>().Level = Quality;
        if (Language != null)
            Host.Get<Preferences>().Set(App.ChosenLanguageKey, Language);
        GameRun.Prepare(Host);
        Loop = new GameLoop(Host, window);
        Host.Scenes.Register(page.Name, page.Make);
        Host.Scenes.Load(page.Name);
    }

    private void Close()
    {
        Loop?.Dispose();
        Host?.Dispose();
        (Loop, Host) = (null, null);
    }
}
