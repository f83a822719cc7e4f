using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Silk.NET.OpenGL;

namespace Duskroll.Desktop.Video;

/// Draws a host's frame: the cameras' pictures, what is done to them, and the interface over all.
public sealed unsafe class SceneDrawer : IDisposable
{
    private readonly GL _gl;
    private readonly ViewDrawer _views;
    private readonly CanvasDrawer _canvases;
    private readonly PictureTarget _picture;
    private readonly PictureTarget _former;
    private readonly Dictionary<int, ShaderProgram> _finishers = [];
    private readonly uint _noArray;
    private readonly int _mostSamples;
    private long _frame;

    public SceneDrawer(GL gl)
    {
        _gl = gl;
        _views = new ViewDrawer(gl);
        _canvases = new CanvasDrawer(gl, _views);
        _picture = new PictureTarget(gl);
        _former = new PictureTarget(gl);
        _noArray = gl.GenVertexArray();
        _mostSamples = gl.GetInteger((GetPName)0x8D57);
    }

    /// Draws into the window's own frame, which the display's size tells.
    public void Draw(Host host)
    {
        var (display, stage) = (host.Get<Display>(), host.Get<Stage>());
        var settings = host.Get<Graphics>().Settings;
        var seconds = (float)(host.Clock.Time % 3600);
        _views.Begin(++_frame);
        var cameras = stage.Cameras;
        if (cameras.Count == 0)
            ClearWindow();
        else
            DrawWorld(stage, settings, display.Width, display.Height, seconds);
        _gl.Viewport(0, 0, (uint)display.Width, (uint)display.Height);
        _canvases.Draw(display, Math.Min(settings.Samples, _mostSamples), _frame, seconds);
    }

    /// The window's picture, rows from the top.
    public Texture Capture(Display display)
    {
        var (width, height) = (display.Width, display.Height);
        var (rows, pixels) = (new byte[width * height * 4], new byte[width * height * 4]);
        _gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        fixed (byte* data = rows)
            _gl.ReadPixels(0, 0, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, data);
        for (var y = 0; y < height; y++)
            rows.AsSpan((height - 1 - y) * width * 4, width * 4).CopyTo(pixels.AsSpan(y * width * 4));
        for (var i = 3; i < pixels.Length; i += 4)
            pixels[i] = 255;
        return new Texture(width, height, pixels, "Screenshot");
    }

    public void Dispose()
    {
        _views.Dispose();
        _canvases.Dispose();
        _picture.Dispose();
        _former.Dispose();
        foreach (var program in _finishers.Values)
            program.Dispose();
        _gl.DeleteVertexArray(_noArray);
    }

    private void ClearWindow()
    {
        _gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        _gl.ClearColor(0, 0, 0, 1);
        _gl.Clear(ClearBufferMask.ColorBufferBit);
    }

    private void DrawWorld(Stage stage, GraphicsSettings settings, int width, int height, float seconds)
    {
        var samples = Math.Min(settings.Samples, _mostSamples);
        var amounts = settings.Effects ? GetEffects(stage) : default;
        var isDirect = settings.Scale == 1 && samples == 0 && amounts == default;
        var (inWidth, inHeight) = ((int)(width * settings.Scale), (int)(height * settings.Scale));
        if (!isDirect)
            _picture.Fit(Math.Max(1, inWidth), Math.Max(1, inHeight), samples);
        var target = isDirect ? 0 : _picture.Frame;
        _gl.BindFramebuffer(FramebufferTarget.Framebuffer, target);
        var scale = isDirect ? 1 : settings.Scale;
        for (var i = 0; i < stage.Cameras.Count; i++)
        {
            var camera = stage.Cameras[i];
            var area = camera.Area;
            _views.Draw(stage, camera, settings, target, new Rect(area.X * scale, area.Y * scale, area.Width * scale, area.Height * scale), seconds);
        }
        if (!isDirect)
            Finish(amounts, width, height);
    }

    /// Brings the picture to the window, through the cameras' effects.
    private void Finish(Vector4 amounts, int width, int height)
    {
        _picture.Resolve();
        _gl.Disable(EnableCap.DepthTest);
        _gl.Disable(EnableCap.Blend);
        _gl.Disable(EnableCap.CullFace);
        // The former picture is only there from the effect's second frame on.
        if (amounts.X <= 0)
            _former.Dispose();
        else if (_former.Fit(width, height, 0, depth: false))
            amounts.X = 0;
        var program = GetFinisher((amounts.X > 0 ? 1 : 0) | (amounts.Y > 0 ? 2 : 0) | (amounts.Z > 0 ? 4 : 0));
        program.Use();
        _gl.Uniform4(program.Amounts, amounts.X, amounts.Y, amounts.Z, amounts.W);
        _gl.ActiveTexture(TextureUnit.Texture0 + ShaderProgram.UnitOf("former"));
        _gl.BindTexture(TextureTarget.Texture2D, _former.Texture);
        _gl.ActiveTexture(TextureUnit.Texture0);
        _gl.BindTexture(TextureTarget.Texture2D, _picture.Texture);
        _gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        _gl.Viewport(0, 0, (uint)width, (uint)height);
        _gl.BindVertexArray(_noArray);
        _gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
        if (_former.Width == 0)
            return;
        _gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, 0);
        _gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, _former.Resolved);
        _gl.BlitFramebuffer(0, 0, width, height, 0, 0, width, height, ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
        _gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
    }

    private ShaderProgram GetFinisher(int effects) =>
        _finishers.TryGetValue(effects, out var program) ? program : _finishers[effects] = MakeFinisher(effects);

    private ShaderProgram MakeFinisher(int effects)
    {
        string[] names = ["MOTION", "RADIAL", "BLUR"];
        return new ShaderProgram(_gl, "picture.vert", "picture.frag", [.. names.Where((_, bit) => (effects & (1 << bit)) != 0)]);
    }

    /// Motion, radial and plain blur, and the picture's height by its width.
    private static Vector4 GetEffects(Stage stage)
    {
        var amounts = Vector4.Zero;
        for (var i = 0; i < stage.Cameras.Count; i++)
        {
            var components = stage.Cameras[i].Object.Components;
            for (var j = 0; j < components.Count; j++)
            {
                if (components[j] is not CameraEffect { Enabled: true, Strength: > 0 } effect)
                    continue;
                switch (effect)
                {
                    case MotionBlur: amounts.X = MathF.Max(amounts.X, MathF.Min(effect.Strength, 0.95f)); break;
                    case RadialBlur: amounts.Y = MathF.Max(amounts.Y, effect.Strength); break;
                    case Blur: amounts.Z = MathF.Max(amounts.Z, effect.Strength); break;
                }
            }
        }
        return amounts == default ? default : amounts with { W = 1 / stage.Cameras[0].Aspect };
    }
}
