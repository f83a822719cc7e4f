using Duskroll.Desktop;
using Duskroll.Desktop.Native;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Storage;
using Duskroll.Shell;

namespace Duskroll.Gallery;

/// <summary>Shows pages in a window, each in a run of its own so that none sees what another left behind.</summary>
public sealed class Show(NativeWindow window) : IDisposable
{
    /// <summary>The run that shows the open page.</summary>
    public Host? Host { get; private set; }

    public GameLoop? Loop { get; private set; }

    /// <summary>The quality level of pages opened from now on.</summary>
    public int Quality { get; set; } = 2;

    /// <summary>The language of pages opened from now on; the machine's without one.</summary>
    public string? Language { get; set; }

    /// <summary>Opens a page and steps it in its own time until it is worth looking at; answers its picture.</summary>
    public Texture Take(GalleryPage page) => Film(page, page.ShotAfter, page.ShotAfter).First();

    /// <summary>A picture every few seconds of its time, for so long.</summary>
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

    /// <summary>Lets a person look at pages; the arrow keys go through them. Changed code opens the page anew.</summary>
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

    /// <summary>Opens a page in a run of its own; whoever asked steps it.</summary>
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
