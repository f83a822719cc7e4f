using Duskroll.Desktop.Native;
using Duskroll.Desktop.Video;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using static SDL.SDL3;

namespace Duskroll.Desktop;

/// <summary>The main loop: reads input, steps the host and draws, until the window is closed or the game quits.</summary>
public sealed class GameLoop : IDisposable
{
    /// <summary>Frames after which a new scene has allocated most of what it needs.</summary>
    private const int FramesToSettle = 8;

    /// <summary>Frame rate while another window has the focus, or this one runs minimised.</summary>
    private const int BackgroundRate = 20;

    private readonly Host _host;
    private readonly NativeWindow _window;
    private readonly SceneDrawer _drawer;
    private readonly HashSet<string> _drawingErrors = [];
    private readonly Action _showPicture;
    private ulong _lastFrame;
    private int _unsettledFrames;
    private bool _wasAtRest;
    private bool _isInFrame;

    /// <summary>True while software rendering can't keep up, so that <see cref="ShowPicture"/> is deferred.</summary>
    private bool _isBehind;

    /// <summary>The last picture hasn't been presented yet.</summary>
    private bool _hasPicture;

    public GameLoop(Host host, NativeWindow window)
    {
        (_host, _window, _showPicture) = (host, window, ShowPicture);
        window.Activate();
        _drawer = new SceneDrawer(window.Gl);
        var text = new SystemText(window);
        host.Put<IClipboard>(text);
        host.Put<ITextEntry>(text);
        host.Get<KeyNames>().Set(KeyMap.ReadLetters());
        var graphics = host.Get<Graphics>();
        graphics.Processor = window.Processor;
        graphics.IsSoftware = graphics.Processor.Contains("llvmpipe", StringComparison.OrdinalIgnoreCase)
            || graphics.Processor.Contains("software", StringComparison.OrdinalIgnoreCase);
        window.Dragged = ShowFrame;
        host.Scenes.Loaded += scene =>
        {
            _unsettledFrames = FramesToSettle;
            if (scene == host.Scenes.Current)
                _drawer.ReplaceScene();
        };
        MeasureWindow();
    }

    [ForTests]
    public Texture Capture() => _drawer.Capture(_host.Get<Display>());

    public void Run()
    {
        while (RunFrame())
            ;
    }

    /// <summary>Runs one frame. Returns false after the last one.</summary>
    public bool RunFrame()
    {
        _window.ReadEvents(_host, _host.Paused ? 100 : _window.IsMinimised ? 1000 / BackgroundRate : 0);
        if (_window.IsClosed)
            _host.Quit();
        if (_host.IsQuitting)
            return false;
        _host.SetPaused(_window.IsMinimised && !_host.RunsMinimised);
        if (_host.Paused)
        {
            _window.Apply(_host.Get<Graphics>());
            return true;
        }
        ShowFrame();
        if (_window.IsMinimised)
            return !_host.IsQuitting;
        var graphics = _host.Get<Graphics>();
        CollectGarbage(graphics.IsAtRest);
        _isBehind = graphics.IsSoftware;
        if (graphics.FrameLimit > 0)
        {
            var limit = _host.Focused ? _window.FrameRate : BackgroundRate;
            _isBehind &= !WaitForNext(Math.Min(graphics.FrameLimit, limit), graphics is { IsSoftware: true, IsAtRest: true });
        }
        return !_host.IsQuitting;
    }

    public void Dispose()
    {
        _window.Dragged = null;
        _drawer.Dispose();
    }

    /// <summary>Steps the host and draws. Ignores calls from within a frame.</summary>
    private void ShowFrame()
    {
        if (_isInFrame)
            return;
        _isInFrame = true;
        MeasureWindow();
        _host.Step();
        var (graphics, devices) = (_host.Get<Graphics>(), _host.Get<Devices>());
        devices.IsMouseCaught = _window.CatchMouse(devices, devices.CatchesMouse && _host.Focused);
        // While the mouse turns the turret, that click would fire.
        _window.TakesFirstClick = !devices.CatchesMouse;
        if (devices.IsPressed(Key.F11))
            graphics.FullScreen = !graphics.FullScreen;
        _window.Apply(graphics);
        if (!_window.IsMinimised)
        {
            Draw();
            _hasPicture = true;
            if (!_isBehind)
                ShowPicture();
        }
        _isInFrame = false;
    }

    /// <summary>Collects garbage at moments when a pause isn't noticed: after a scene has loaded, and when the player becomes idle in the
    /// menus.</summary>
    private void CollectGarbage(bool isAtRest)
    {
        var hasSettled = _unsettledFrames > 0 && --_unsettledFrames == 0;
        if (hasSettled || (isAtRest && !_wasAtRest))
        {
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
            NativeMemory.Trim();
        }
        _wasAtRest = isAtRest;
    }

    /// <summary>Logs exceptions, each only once, so that the game goes on without what can't be drawn.</summary>
    private void Draw()
    {
        using var _ = _host.Enter();
        try
        {
            _drawer.Draw(_host, _showPicture);
        }
        catch (Exception e)
        {
            if (_drawingErrors.Add(e.Message))
                Log.Error("Error while drawing", e);
        }
        ShowPicture();
    }

    /// <summary>Waits until the last picture is finished, and presents it. When software rendering can't keep up, this is deferred until
    /// the next picture begins: the game's next frame then runs while other cores still render.</summary>
    private void ShowPicture()
    {
        if (_hasPicture)
            _window.Swap();
        _hasPicture = false;
    }

    private void MeasureWindow()
    {
        var (width, height) = _window.Size;
        _host.Get<Display>().Resize(width, height, _window.DotsPerInch);
        _host.Get<Graphics>().DisplayRate = _window.DisplayRate;
    }

    /// <summary>Limits the frame rate. While the player is idle, every other frame is skipped, unless there is input. Returns false when
    /// the frame was late.</summary>
    private bool WaitForNext(int limit, bool isAtRest)
    {
        var length = 1_000_000_000ul / (ulong)limit;
        var due = _lastFrame + length;
        var now = SDL_GetTicksNS();
        var isEarly = now < due;
        if (isEarly || isAtRest)
        {
            ShowPicture();
            now = SDL_GetTicksNS();
        }
        if (now < due)
            SDL_DelayPrecise(due - now);
        if (isAtRest)
        {
            NativeWindow.AwaitEvent((int)(length / 1_000_000));
            due = SDL_GetTicksNS();
        }
        // After a late frame, the next ones aren't shortened.
        _lastFrame = Math.Max(due, now - Math.Min(now, length));
        return isEarly;
    }
}
