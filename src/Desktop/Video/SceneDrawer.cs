/*
 * Draws a frame per call: the world through each camera, then the canvases over it. The world goes
 * straight to the window when nothing needs an intermediate texture; otherwise it is drawn into
 * _picture, where each camera's effects are applied before PostProcessor shows it. The frame
 * number grows with each Draw and is handed to the views and canvases, whose evictions are timed
 * and bounded by it.
 */
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Silk.NET.OpenGL;

namespace Duskroll.Desktop.Video;

/// <summary>Renders a host's frame: all cameras, post-processing, and the interface on top.</summary>
public sealed unsafe class SceneDrawer : IDisposable
{
    private const int FramesToKeep = 1200;

    private readonly GL _gl;
    private readonly ViewDrawer _views;
    private readonly CanvasDrawer _canvases;
    private readonly RenderTarget _picture;
    private readonly PostProcessor _postProcessor;
    private readonly int _mostSamples;
    private long _frame;
    private long? _evictionFrame;

    public SceneDrawer(GL gl)
    {
        _gl = gl;
        _views = new ViewDrawer(gl);
        _canvases = new CanvasDrawer(gl, _views);
        _picture = new RenderTarget(gl);
        _postProcessor = new PostProcessor(gl);
        // Caps the sample counts that the settings ask for.
        _mostSamples = gl.GetInteger((GetPName)0x8D57);
    }

    /// <summary>Draws into the window. <paramref name="beginning"/> is called before its content is first changed.</summary>
    public void Draw(Host host, Action beginning)
    {
        var (display, stage, graphics) = (host.Get<Display>(), host.Get<Stage>(), host.Get<Graphics>());
        // Wrapped before the conversion, because a float loses fractions of a second as it grows.
        var seconds = (float)(host.Clock.Time % 3600);
        _views.Begin(++_frame);
        EvictWhenDue();
        var cameras = stage.Cameras;
        // The first camera is prepared here, ahead of beginning, which is why DrawWorld prepares
        // only the later ones.
        if (cameras.Count > 0)
            _views.Prepare(stage, cameras[0], graphics.Settings);
        beginning();
        if (cameras.Count == 0)
            ClearWindow();
        else
            DrawWorld(stage, graphics, display.Width, display.Height, seconds);
        // The cameras may have left a smaller viewport, while canvases are drawn over the whole
        // window.
        _gl.Viewport(0, 0, (uint)display.Width, (uint)display.Height);
        _canvases.Draw(display, Math.Min(graphics.Settings.Samples, _mostSamples), _frame, seconds);
    }

    /// <summary>Schedules the eviction of GPU resources that the new scene doesn't use, after its first frame.</summary>
    public void ReplaceScene() => _evictionFrame ??= _frame + 2;

    /// <summary>The window's content, rows from the top.</summary>
    [ForTests]
    public Texture Capture(Display display)
    {
        var (width, height) = (display.Width, display.Height);
        var (rows, pixels) = (new byte[width * height * 4], new byte[width * height * 4]);
        _gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        fixed (byte* data = rows)
            _gl.ReadPixels(0, 0, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, data);
        // OpenGL returns the bottom row first. With height 3, the top row (y 0) comes from row 2.
        for (var y = 0; y < height; y++)
            rows.AsSpan((height - 1 - y) * width * 4, width * 4).CopyTo(pixels.AsSpan(y * width * 4));
        // Makes the picture opaque, whatever alpha the drawing left in the window.
        for (var i = 3; i < pixels.Length; i += 4)
            pixels[i] = 255;
        return new Texture(width, height, pixels, "Screenshot");
    }

    public void Dispose()
    {
        _views.Dispose();
        _canvases.Dispose();
        _picture.Dispose();
        _postProcessor.Dispose();
    }

    private void EvictWhenDue()
    {
        // If ReplaceScene is called after frame 10, frame 11 is the new scene's first, and frame
        // 12 evicts with 11 as the bound. The regular eviction at frame 2400 passes 1200.
        if (_frame == _evictionFrame)
            Evict(_frame - 1);
        else if (_frame % FramesToKeep == 0)
            Evict(_frame - FramesToKeep);
    }

    private void Evict(long oldest)
    {
        // Lets ReplaceScene schedule again, as it keeps a date that is already set.
        _evictionFrame = null;
        _views.Evict(oldest);
        _canvases.Evict(oldest);
    }

    private void ClearWindow()
    {
        _gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        _gl.ClearColor(0, 0, 0, 1);
        _gl.Clear(ClearBufferMask.ColorBufferBit);
    }

    private void DrawWorld(Stage stage, Graphics graphics, int width, int height, float seconds)
    {
        var settings = graphics.Settings;
        // For software rendering, multisampling nearly doubles the cost; edges are smoothed in post-processing instead.
        var isSmoothed = settings.Samples > 0 && graphics.IsSoftware;
        var samples = isSmoothed ? 0 : Math.Min(settings.Samples, _mostSamples);
        // Both sides shrink by the root of the pixel ratio. With MaxPixels 2,073,600, a window of
        // 3840 x 2160 has ratio 0.25 and scale 0.5, so the picture is 1920 x 1080. Smaller windows
        // stay at 1.
        var scale = MathF.Min(1, MathF.Sqrt(settings.MaxPixels / ((float)width * height)));
        // Apply below relies on this: a camera with enabled effects makes isDirect false, so
        // _picture has been fitted by then.
        var isDirect = scale == 1 && samples == 0 && !isSmoothed && !(settings.Effects && HasEffects(stage));
        if (!isDirect)
            _picture.Fit(Math.Max(1, (int)(width * scale)), Math.Max(1, (int)(height * scale)), samples);
        var target = isDirect ? 0 : _picture.Frame;
        _gl.BindFramebuffer(FramebufferTarget.Framebuffer, target);
        for (var i = 0; i < stage.Cameras.Count; i++)
        {
            var camera = stage.Cameras[i];
            var area = camera.Area;
            if (i > 0)
                _views.Prepare(stage, camera, settings);
            _views.Draw(
                stage, camera, settings, target,
                new Rect(area.X * scale, area.Y * scale, area.Width * scale, area.Height * scale),
                seconds);
            // Done before the next camera draws, so that these effects don't alter a later
            // camera's picture where the two overlap.
            if (settings.Effects && PostProcessor.GetEffects(camera) is var effects && effects != default)
                _postProcessor.Apply(camera, effects, _picture);
        }
        if (!isDirect)
            _postProcessor.Show(_picture, width, height, isSmoothed);
    }

    private static bool HasEffects(Stage stage)
    {
        for (var i = 0; i < stage.Cameras.Count; i++)
        {
            if (PostProcessor.GetEffects(stage.Cameras[i]) != default)
                return true;
        }
        return false;
    }
}
