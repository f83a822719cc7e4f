/*
 * Renders the depth of shadow-casting objects, seen along the sun's direction, into a square
 * texture. Draw remakes the texture if the size changed, fits the projection, collects and sorts
 * the casters, uploads their transforms and draws them in instanced groups. Texture and ToMap are
 * its results and belong together until the next Draw. It leaves its own framebuffer and viewport
 * set, so later drawing has to set others.
 */
using Duskroll.Engine.Drawing;
using Silk.NET.OpenGL;

namespace Duskroll.Desktop.Video;

/// <summary>The sun's shadow map around the camera.</summary>
internal sealed unsafe class ShadowMap(GL gl, MeshStore meshes, FrameUniforms uniforms) : IDisposable
{
    /// <summary>Side of the mapped area, relative to the shadow distance.</summary>
    private const float Breadth = 1.2f;

    private readonly ShaderProgram _program = new(gl, "shadow.vert", "shadow.frag");
    private readonly InstanceBuffer _places = new(gl);
    private readonly DrawList _list = new();
    private uint _frame;
    private uint _map;
    private int _size;

    /// <summary>Transforms world coordinates to the map's: 0 to 1 along each side and in depth.</summary>
    public Matrix4x4 ToMap { get; private set; }

    public uint Texture => _map;

    /// <summary>Renders those objects whose shadows may be visible. <paramref name="lowest"/> is the lowest height on which a shadow can
    /// fall.</summary>
    public void Draw(
        IReadOnlyList<Renderer> renderers, Light sun, Camera camera, LodSelector lod, float lowest, int size, long stamp)
    {
        Make(size);
        var toSun = Fit(sun, camera, size);
        // Grain becomes the side of a texel in world units: a shadow distance of 100 and size 2000
        // give 0.06. The size must be positive.
        Collect(renderers, sun, camera, lod with { Grain = sun.ShadowDistance * Breadth / size }, new Frustum(toSun), lowest, stamp);
        _places.Begin();
        // Instance i belongs to list entry i, so a group can be drawn by its first index and
        // length. The list must keep its order from here on.
        for (var i = 0; i < _list.Count; i++)
            _places.Add(_list[i].Renderer.Object.World);
        _places.Upload();

        gl.BindFramebuffer(FramebufferTarget.Framebuffer, _frame);
        gl.Viewport(0, 0, (uint)size, (uint)size);
        // Clearing the depth obeys the depth mask.
        gl.DepthMask(true);
        gl.Clear(ClearBufferMask.DepthBufferBit);
        uniforms.Set(new FrameBlock { ToScreen = toSun * FrameUniforms.FullDepth });
        _program.Use();
        gl.Enable(EnableCap.DepthTest);
        // Back faces can be culled: front faces hide them from the sun.
        gl.Enable(EnableCap.CullFace);
        gl.Enable(EnableCap.PolygonOffsetFill);
        // Pushes the stored depths slightly away from the sun, so that lit surfaces don't shadow
        // themselves.
        gl.PolygonOffset(1.5f, 2);
        for (var i = 0; i < _list.Count;)
        {
            var first = i;
            var (mesh, mirrored) = (_list[i].Mesh!, _list[i].Mirrored);
            // Finds whole groups because the list is sorted by mesh and mirroring.
            while (++i < _list.Count && _list[i].Mesh == mesh && _list[i].Mirrored == mirrored)
                ;
            // Mirroring reverses the winding; without the switch, culling would remove the wrong
            // faces.
            gl.FrontFace(mirrored ? FrontFaceDirection.Ccw : FrontFaceDirection.CW);
            _places.Draw(mesh, 0, mesh.Count, first, i - first);
        }
        gl.FrontFace(FrontFaceDirection.CW);
        gl.Disable(EnableCap.PolygonOffsetFill);
    }

    public void Dispose()
    {
        _program.Dispose();
        _places.Dispose();
        gl.DeleteTexture(_map);
        gl.DeleteFramebuffer(_frame);
    }

    private void Collect(
        IReadOnlyList<Renderer> renderers, Light sun, Camera camera, LodSelector lod, Frustum map, float lowest, long stamp)
    {
        _list.Clear();
        var view = new Frustum(camera.View * camera.Projection);
        // Scaled to fall by 1: a direction of (0.6, -0.8, 0) gives (0.75, -1, 0). The 0.01 limits
        // the length when the sun is near the horizon.
        var way = sun.Object.Forward / MathF.Max(0.01f, -sun.Object.Forward.Y);
        for (var i = 0; i < renderers.Count; i++)
        {
            // A missing or empty mesh fails the pattern, while a renderer without a material
            // passes like a solid one.
            if (renderers[i] is not MeshRenderer { CastsShadow: true, Mesh.Triangles.Length: > 0 } renderer || renderer.IsOnCanvas
                || (camera.Layers & (1 << renderer.Object.Layer)) == 0 || renderer.Material is { Shader.Order: not Shader.Pass.Solid })
            {
                continue;
            }
            var bounds = renderer.Bounds;
            // A caster out of view can still throw a shadow into it, so the view test includes the
            // shadow's way down: with a top 4 above lowest, the example above gives (3, -4, 0).
            if (!map.Sees(bounds) || !view.Sees(bounds, way * MathF.Max(0, bounds.Max.Y - lowest)))
                continue;
            var (_, mesh) = meshes.Get(renderer.Mesh, bounds, lod, stamp);
            var mirrored = renderer.Object.World.GetDeterminant() < 0;
            // The mirroring takes the key's lowest bit: mesh 5 has key 10, or 11 when mirrored.
            _list.Add(((ulong)mesh.Id << 1) | (mirrored ? 1ul : 0), new DrawList.Entry(renderer, null!, mesh, 0, mesh.Count, mirrored));
        }
        _list.Sort();
    }

    /// <summary>Orthographic projection along the sun's direction around a point in front of the camera. Snapped to whole texels, so that
    /// shadow edges don't flicker when the camera moves.</summary>
    private Matrix4x4 Fit(Light sun, Camera camera, int size)
    {
        var reach = sun.ShadowDistance;
        var eye = camera.Object.Position;
        // The map reaches 0.6 of the distance to each side. With the view along a side and square
        // to the sun, it spans from 0.15 behind the eye to 1.05 ahead.
        var centre = eye + (camera.Object.Forward * reach * 0.45f);
        Matrix4x4.Invert(Matrix4x4.CreateFromQuaternion(sun.Object.Rotation), out var view);
        // CreateOrthographic looks along negative Z, hence the flip.
        view *= Matrix4x4.CreateScale(1, 1, -1);
        var seen = Vector3.Transform(centre, view);
        var texel = reach * Breadth / size;
        // With a texel of 0.06, X 1.00 is 16.67 texels and becomes 17, or 1.02. Z only shifts the
        // depth and needs no snapping.
        seen = new Vector3(MathF.Round(seen.X / texel) * texel, MathF.Round(seen.Y / texel) * texel, seen.Z);
        var toSun = view * Matrix4x4.CreateTranslation(-seen)
            * Matrix4x4.CreateOrthographic(reach * Breadth, reach * Breadth, -reach * 2, reach * 2);
        // X and Y run from -1 to 1 after the projection, but its depth already runs from 0 to 1.
        ToMap = toSun * Matrix4x4.CreateScale(0.5f, 0.5f, 1) * Matrix4x4.CreateTranslation(0.5f, 0.5f, 0);
        return toSun;
    }

    private void Make(int size)
    {
        if (size == _size)
            return;
        _size = size;
        // Zero on the first call, which OpenGL ignores.
        gl.DeleteTexture(_map);
        gl.DeleteFramebuffer(_frame);
        _map = gl.GenTexture();
        gl.ActiveTexture(TextureUnit.Texture0);
        gl.BindTexture(TextureTarget.Texture2D, _map);
        gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.DepthComponent24, (uint)size, (uint)size, 0,
            PixelFormat.DepthComponent, PixelType.UnsignedInt, null);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)TextureMinFilter.Linear);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)TextureMagFilter.Linear);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, (int)TextureWrapMode.ClampToEdge);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, (int)TextureWrapMode.ClampToEdge);
        // Sampling yields the outcome of a depth comparison instead of the depth, and linear
        // filtering can blend neighbouring outcomes into softer edges.
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureCompareMode, (int)TextureCompareMode.CompareRefToTexture);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureCompareFunc, (int)DepthFunction.Lequal);
        _frame = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, _frame);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthAttachment, TextureTarget.Texture2D, _map, 0);
        // There is no colour attachment to draw to or read from. Both settings are kept in the
        // framebuffer, so they are made once.
        gl.DrawBuffer(DrawBufferMode.None);
        gl.ReadBuffer(ReadBufferMode.None);
    }
}
