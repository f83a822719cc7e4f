using System.Runtime.InteropServices;
using Duskroll.Engine.Drawing;
using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Duskroll.Desktop.Native;

/// <summary>The game's window with its OpenGL context.</summary>
public sealed unsafe partial class NativeWindow : IDisposable
{
    private const float UsualFrameRate = 60;
    private const int MinWidth = 640;
    private const int MinHeight = 360;

    /// <summary>Assumed height of the title bar, which can't be measured before the window exists.</summary>
    private const int TitleHeight = 40;

    /// <summary>Libraries that SDL loads by name. Without the last one the window opens, but mouse capture fails.</summary>
    private static readonly string[] _libraries = ["libX11.so.6", "libXext.so.6", "libXi.so.6"];

    private readonly SDL_Window* _window;
    private readonly SDL_GLContextState* _context;
    private readonly GCHandle _self;
    private (bool FullScreen, bool VerticalSync, bool StaysAwake)? _applied;

    /// <summary>Opens a window with this drawable area; with <paramref name="fits"/>, scaled as the display is, and no larger than the
    /// screen allows.</summary>
    public NativeWindow(string title, int width, int height, bool fits = false)
    {
        InputMethods.Prepare();
        var isReady = SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO);
        if ((!isReady || SDL_GetCurrentVideoDriver() == "x11") && FindMissingLibrary() is { } missing)
            throw DesktopException.Lacks(missing);
        if (!isReady)
            throw new DesktopException($"Duskroll needs a display, and there is none ({SDL_GetError()}).");
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"u8);
        SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0"u8);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_FLAGS, (int)SDL_GLContextFlag.SDL_GL_CONTEXT_FORWARD_COMPATIBLE_FLAG);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 24);
        if (fits)
            (width, height) = FitScreen(width, height);
        var flags =
            SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        _window = SDL_CreateWindow(title, width, height, flags);
        _context = _window == null ? null : SDL_GL_CreateContext(_window);
        if (_context == null)
        {
            var reason = SDL_GetError();
            Dispose();
            throw DesktopException.FindLibrary(reason)
                ?? new DesktopException($"Duskroll needs OpenGL 3.3, and this machine offers none ({reason}).");
        }
        Gl = GL.GetApi(name => SDL_GL_GetProcAddress(name));
        SDL_SetWindowMinimumSize(_window, MinWidth, MinHeight);
        X11ClipboardFix.Install(_window);
        _self = GCHandle.Alloc(this);
        SDL_AddEventWatch(&WatchDrag, GCHandle.ToIntPtr(_self));
    }

    public GL Gl { get; }

    internal SDL_Window* Handle => _window;

    /// <summary>The drawable area in physical pixels.</summary>
    public (int Width, int Height) Size
    {
        get
        {
            int width, height;
            SDL_GetWindowSizeInPixels(_window, &width, &height);
            return (width, height);
        }
    }

    /// <summary>Physical pixels per system unit.</summary>
    public float Density => MathF.Max(0.1f, SDL_GetWindowPixelDensity(_window));

    public float DotsPerInch => 96 * SDL_GetWindowDisplayScale(_window);

    /// <summary>The display's refresh rate in hertz.</summary>
    public float DisplayRate
    {
        get
        {
            var mode = SDL_GetCurrentDisplayMode(SDL_GetDisplayForWindow(_window));
            return mode == null || mode->refresh_rate <= 0 ? UsualFrameRate : mode->refresh_rate;
        }
    }

    /// <summary>Maximum useful frame rate. Slightly above the refresh rate, so that the limit doesn't interfere with vertical
    /// sync.</summary>
    public int FrameRate => (int)(DisplayRate * 1.05f);

    /// <summary>The graphics processor's name as the driver gives it.</summary>
    public string Processor => Gl.GetStringS(StringName.Renderer) ?? "";

    /// <summary>Applies changed settings to the window. While it is minimised, the display may sleep.</summary>
    public void Apply(Graphics graphics)
    {
        var wanted = (graphics.FullScreen, graphics.VerticalSync, StaysAwake: graphics.StaysAwake && !IsMinimised);
        if (wanted == _applied)
            return;
        if (graphics.FullScreen != (_applied?.FullScreen ?? false))
            SDL_SetWindowFullscreen(_window, graphics.FullScreen);
        SDL_GL_SetSwapInterval(graphics.VerticalSync ? 1 : 0);
        _ = wanted.StaysAwake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
        _applied = wanted;
    }

    /// <summary>Sets the icon in the title bar and the task bar. Does nothing on Windows, which takes the icon of the program file: that
    /// one is also sharp in small sizes.</summary>
    public void SetIcon(Picture icon)
    {
        const int Side = 256;
        if (OperatingSystem.IsWindows())
            return;
        fixed (uint* pixels = icon.Render(Side, Side))
        {
            var surface = SDL_CreateSurfaceFrom(Side, Side, SDL_PIXELFORMAT_RGBA32, (nint)pixels, Side * sizeof(uint));
            SDL_SetWindowIcon(_window, surface);
            SDL_DestroySurface(surface);
        }
    }

    /// <summary>Shows an error in a native message box, for when the game's window can't. Does nothing without a display.</summary>
    public static void ShowError(string title, string text)
    {
        try
        {
            SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, text, null);
        }
        catch (DllNotFoundException)
        {
            // Without SDL there is no message box. The error is also written to the console.
        }
    }

    /// <summary>Makes the OpenGL context current on this thread.</summary>
    public void Activate() => SDL_GL_MakeCurrent(_window, _context);

    /// <summary>Presents what was drawn.</summary>
    public void Swap() => SDL_GL_SwapWindow(_window);

    public void Dispose()
    {
        if (_self.IsAllocated)
        {
            SDL_RemoveEventWatch(&WatchDrag, GCHandle.ToIntPtr(_self));
            _self.Free();
        }
        Gl?.Dispose();
        if (_context != null)
            SDL_GL_DestroyContext(_context);
        if (_window != null)
            SDL_DestroyWindow(_window);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }

    /// <summary>The missing X11 library, or null when all are installed or there is no X11 display.</summary>
    private static string? FindMissingLibrary() => !OperatingSystem.IsLinux() || Environment.GetEnvironmentVariable("DISPLAY") is null or ""
        ? null
        : Array.Find(_libraries, static name => !NativeLibrary.TryLoad(name, out _));

    /// <summary>Enlarges the window on a scaled display, where the system doesn't do that itself, and limits it to the screen without task
    /// bars and docks.</summary>
    private static (int Width, int Height) FitScreen(int width, int height)
    {
        SDL_Rect room;
        var display = SDL_GetPrimaryDisplay();
        var scale = MathF.Max(1, SDL_GetDisplayContentScale(display));
        (width, height) = ((int)(width * scale), (int)(height * scale));
        return SDL_GetDisplayUsableBounds(display, &room)
            ? (Math.Clamp(room.w, MinWidth, width), Math.Clamp(room.h - (int)(TitleHeight * scale), MinHeight, height))
            : (width, height);
    }
}
