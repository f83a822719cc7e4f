/*
 * Draws a camera's view in two steps: Prepare fills three sorted lists and the projected decals,
 * and Draw sends them to OpenGL. Begin sets the frame number that stamps cache entries, so it
 * comes before both. Draw relies on the lists, subject, eye, detail selector and lighting mode
 * left by Prepare, and DrawGuest overwrites most of these, so neither another view nor a guest may
 * come in between. Solids are drawn first, then outlines, sky, overlays and transparents. The
 * places uploaded for a list are addressed by list index.
 */
using Duskroll.Engine.Drawing;
using Silk.NET.OpenGL;

namespace Duskroll.Desktop.Video;

/// <summary>Renders the view of one camera, or a single 3D object on a canvas.</summary>
internal sealed unsafe class ViewDrawer : IDisposable
{
    /// <summary>Number of indices after which the commands are flushed: with software rendering, worker threads would otherwise
    /// idle.</summary>
    private const int Portion = 50_000;

    private readonly GL _gl;
    private readonly FrameUniforms _uniforms;
    private readonly MeshStore _meshes;
    private readonly TextureStore _textures;
    private readonly SurfaceStore _surfaces;
    private readonly InstanceBuffer _places;
    private readonly BillboardBuffer _billboards;
    private readonly ShadowMap _shadows;
    private readonly ShaderProgram _sky;
    private readonly ShaderProgram _plainSky;
    private readonly ShaderProgram _decal;
    private readonly ShaderProgram _billboard;
    private readonly ShaderProgram _glowingBillboard;
    private readonly ShaderProgram _outline;
    private readonly int _outlineWidth;
    private readonly int _outlineColor;
    private readonly int _toBox;
    private readonly int _skyCells;
    private readonly DrawList _solids = new();
    private readonly DrawList _overlays = new();
    private readonly DrawList _transparents = new();
    private readonly List<Decal> _decals = [];
    private readonly Mesh _square = MakeSquare();
    private readonly Sky _noSky = new();
    private readonly Light _noSun = new();
    private readonly List<int> _billboardEnds = [];
    private readonly Occluders _occluders = new();
    /// <summary>
    /// Texture last bound to each unit, so that Bind can skip repeats.
    /// </summary>
    private readonly uint[] _boundMaps = new uint[8];
    /// <summary>
    /// Surface whose program and values are current. Code that uses another program has to set this
    /// to null, or Use may skip a program that is no longer active.
    /// </summary>
    private Surface? _boundSurface;
    private long _frame;
    private Vector3? _subject;
    private Vector3 _eye;
    private LodSelector _lod;
    /// <summary>
    /// Lowest point of the renderers collected for the view, which the shadow pass receives.
    /// </summary>
    private float _lowest;
    private bool _isPlain;

    public ViewDrawer(GL gl)
    {
        _gl = gl;
        _uniforms = new FrameUniforms(gl);
        _meshes = new MeshStore(gl);
        _textures = new TextureStore(gl);
        _surfaces = new SurfaceStore(gl);
        _places = new InstanceBuffer(gl);
        _billboards = new BillboardBuffer(gl);
        _shadows = new ShadowMap(gl, _meshes, _uniforms);
        _sky = new ShaderProgram(gl, "sky.vert", "sky.frag");
        _plainSky = new ShaderProgram(gl, "sky.vert", "sky.frag", "VERTEX_LIGHT");
        _decal = new ShaderProgram(gl, "solid.vert", "decal.frag", "MAP");
        _billboard = new ShaderProgram(gl, "billboard.vert", "billboard.frag");
        _glowingBillboard = new ShaderProgram(gl, "billboard.vert", "billboard.frag", "GLOW");
        _outline = new ShaderProgram(gl, "outline.vert", "outline.frag");
        (_outlineWidth, _outlineColor) = (_outline.Find("width"), _outline.Find("color"));
        _toBox = _decal.Find("toBox");
        _skyCells = _plainSky.Find("cells");
    }

    public void Begin(long frame) => _frame = frame;

    public void Evict(long oldest)
    {
        _meshes.Evict(oldest);
        _textures.Evict(oldest);
        _surfaces.Evict(oldest);
        _occluders.Evict(oldest);
    }

    /// <summary>Culls and sorts what the camera sees. Draws nothing yet.</summary>
    public void Prepare(Stage stage, Camera camera, GraphicsSettings settings)
    {
        // Has to precede Collect, which requests surfaces and thereby picks their shader variants.
        // HasShadows gets the same arguments in Draw, so variants and uniforms agree about
        // shadows.
        _surfaces.SetQuality(settings, HasShadows(stage, settings), stage.Sky is { HasHaze: true });
        _isPlain = _textures.IsCheap = !settings.PerPixelLight;
        (_subject, _eye, _lod) = (camera.Subject, camera.Object.Position, new LodSelector(camera, settings));
        if (camera.Subject is { } subject)
            _occluders.Begin(subject, _eye, camera.Host.Clock.Time, _frame);
        // Comes last because AddMesh uses the subject, the detail selector, the lighting mode and
        // the occluders set above.
        Collect(stage.Renderers, camera, camera.View * camera.Projection, settings.MinScreenSize);
    }

    /// <summary>Draws what was prepared into the bound framebuffer; <paramref name="area"/> is in its pixels.</summary>
    public void Draw(Stage stage, Camera camera, GraphicsSettings settings, uint target, Rect area, float seconds)
    {
        var (sun, sky) = (stage.Light ?? _noSun, stage.Sky ?? _noSky);
        var shadows = HasShadows(stage, settings);
        var toScreen = camera.View * camera.Projection;
        if (shadows)
        {
            // Goes before SetFrame, which passes _shadows.ToMap to the shaders. The view's own
            // framebuffer is bound again afterwards.
            _shadows.Draw(stage.Renderers, sun, camera, _lod, _lowest, settings.ShadowSize, _frame);
            _gl.BindFramebuffer(FramebufferTarget.Framebuffer, target);
        }
        SetFrame(
            toScreen, _eye, sun, sky, stage.Sky is { HasHaze: true } ? camera.HazeShare : 0, shadows ? settings.ShadowSize : 0, seconds);
        // The shadow pass and drawing elsewhere may have changed programs and textures without
        // updating the records here.
        ForgetBindings();
        Bind("noise", _textures.Get(Textures.Grain, _frame));
        if (!_isPlain)
            Bind("grain", _textures.Get(Textures.Soil, _frame));
        Bind("shadowMap", shadows ? _shadows.Texture : 0);

        SetArea(area);
        Clear(camera);
        DrawMeshes(_solids);
        // Has to follow DrawMeshes(_solids) directly, since it reuses the places uploaded there.
        DrawOutlines(area);
        // Drawn after the solids, so that the depth test can spare the sky pixels they cover.
        if (camera.Ground == Camera.Background.Sky)
            DrawSky(settings);
        // Blended items test depth but don't write it, so they can't hide one another.
        _gl.DepthMask(false);
        _gl.Enable(EnableCap.Blend);
        DrawOverlays();
        DrawTransparents(camera.View);
        _gl.Disable(EnableCap.Blend);
        _gl.DepthMask(true);
    }

    /// <summary>Draws one 3D object between widgets, in window pixels.</summary>
    public void DrawGuest(Renderer guest, int width, int height, float seconds)
    {
        const float Depth = 20000;
        (_subject, _lod, _isPlain) = (null, default, false);
        // Mirrors the depth axis, so that objects with a larger Z lie farther away. The wide range
        // of ±20,000 keeps deep objects from being clipped.
        var view = Matrix4x4.CreateScale(1, 1, -1);
        var toScreen = view * Matrix4x4.CreateOrthographicOffCenter(0, width, 0, height, -Depth, Depth);
        _surfaces.SetQuality(GraphicsSettings.Plain, false, false);
        _solids.Clear();
        _overlays.Clear();
        _transparents.Clear();
        _decals.Clear();
        Add(guest, guest.Bounds, 0);
        SetFrame(toScreen, new Vector3(width / 2f, height / 2f, -Depth), _noSun, _noSky, 0, 0, seconds);
        ForgetBindings();
        Bind("noise", _textures.Get(Textures.Grain, _frame));
        Bind("grain", _textures.Get(Textures.Soil, _frame));
        _gl.Enable(EnableCap.DepthTest);
        _gl.Enable(EnableCap.CullFace);
        _gl.Disable(EnableCap.Blend);
        DrawMeshes(_solids);
        _gl.Enable(EnableCap.Blend);
        _gl.DepthMask(false);
        DrawOverlays();
        DrawTransparents(view);
        _gl.DepthMask(true);
        _gl.Disable(EnableCap.DepthTest);
        _gl.Disable(EnableCap.CullFace);
    }

    public void Dispose()
    {
        ReadOnlySpan<IDisposable> parts =
        [
            _uniforms, _meshes, _textures, _surfaces, _places, _billboards, _shadows, _sky, _plainSky, _decal, _billboard,
            _glowingBillboard, _outline,
        ];
        foreach (var part in parts)
            part.Dispose();
    }

    private static bool HasShadows(Stage stage, GraphicsSettings settings) =>
        settings.ShadowSize > 0 && stage.Light is { CastsShadows: true };

    private void Collect(IReadOnlyList<Renderer> renderers, Camera camera, in Matrix4x4 toScreen, float smallest)
    {
        _solids.Clear();
        _overlays.Clear();
        _transparents.Clear();
        _decals.Clear();
        _lowest = float.MaxValue;
        var frustum = new Frustum(toScreen);
        var eye = camera.Object.Position;
        // The third column of the view matrix is the camera's backward axis in world space, so its
        // negative is the direction of view.
        var look = -new Vector3(camera.View.M13, camera.View.M23, camera.View.M33);
        // Converts the smallest screen size into a world size per unit of depth. A slope of 0.5
        // and a smallest size of 0.01 give 0.01, so an object 1 unit across is dropped from depth
        // 100 on.
        var spread = camera.Slope * 2 * smallest;
        for (var i = 0; i < renderers.Count; i++)
        {
            var renderer = renderers[i];
            if ((camera.Layers & (1 << renderer.Object.Layer)) == 0 || renderer.IsOnCanvas)
                continue;
            var bounds = renderer.Bounds;
            if (!frustum.Sees(bounds))
                continue;
            var depth = Vector3.Dot(bounds.Center - eye, look);
            var radius = bounds.Extents.Length();
            // Objects centred behind the camera have a negative depth and pass, as they can still
            // reach into the picture.
            if (MathF.Min(radius * 2, renderer.Detail) <= depth * spread)
                continue;
            // Objects with a radius above 60 get the greatest depth, because the distance to their
            // centre says little about what they hide. They are drawn last among the solids.
            Add(renderer, bounds, radius > 60 ? float.MaxValue : depth);
            _lowest = MathF.Min(_lowest, bounds.Min.Y);
        }
        _solids.Sort();
        _overlays.Sort();
        _transparents.Sort();
    }

    private void Add(Renderer renderer, in Bounds bounds, float depth)
    {
        switch (renderer)
        {
            case MeshRenderer { Mesh: { Triangles.Length: > 0 } mesh } meshed:
                (mesh, var buffer) = _meshes.Get(mesh, bounds, _lod, _frame);
                // Sections holds the indices at which further sections start. With [300, 500] and
                // 900 indices, the ranges are 0 to 300, 300 to 500 and 500 to 900; empty ranges
                // are skipped.
                for (var section = 0; buffer.Count > 0 && section <= mesh.Sections.Length; section++)
                {
                    var first = section == 0 ? 0 : mesh.Sections[section - 1];
                    var end = section < mesh.Sections.Length ? mesh.Sections[section] : buffer.Count;
                    if (end > first)
                        AddMesh(meshed, section, buffer, first, end - first, depth);
                }
                break;
            // Has to stand before the general Decal case. Projected decals have no mesh of their
            // own and are drawn over the solids later.
            case Decal { IsProjected: true } decal:
                _decals.Add(decal);
                break;
            case Decal:
                var square = _meshes.Get(_square, _frame);
                _overlays.Add(0, new DrawList.Entry(renderer, _surfaces.Get(renderer.Material, _frame), square, 0, square.Count, false));
                break;
            // An entry without a mesh tells DrawTransparents to build billboards. Effects without
            // particles and ribbons with fewer than two points are left out.
            case ParticleEffect { Particles.Length: > 0 } or RibbonRenderer { Count: > 1 }:
                _transparents.Add(
                    FarFirst(depth, renderer),
                    new DrawList.Entry(renderer, _surfaces.Get(renderer.Material ?? DefaultParticle, _frame), null, 0, 0, false));
                break;
        }
    }

    private static Material DefaultParticle { get; } = new(Shader.Clear, "Particle");

    private void AddMesh(MeshRenderer renderer, int section, MeshBuffer mesh, int first, int indices, float depth)
    {
        var (fade, gone) = (OcclusionFade.None, 0f);
        // The occluders are begun only for a camera with a subject, so they aren't asked without
        // one.
        if (_subject != null && !_occluders.IsVisible(renderer, out fade, out gone))
            return;
        // A section beyond the further materials gets null, for which the surface store shows its
        // missing material.
        var material = section == 0 ? renderer.Material
            : section <= renderer.FurtherMaterials.Length ? renderer.FurtherMaterials[section - 1]
            : null;
        // With plain lighting, only the huge objects marked by Collect count as wide; otherwise
        // the spacing of the triangles decides.
        var isWide = _isPlain ? depth == float.MaxValue : IsCoarse(renderer.Bounds, indices / 3);
        var surface = _surfaces.Get(material, _frame, isWide, fade, gone);
        var item = new DrawList.Entry(renderer, surface, mesh, first, indices, renderer.Object.World.GetDeterminant() < 0);
        // Near objects first, since they hide others (early depth test); then grouped by surface and mesh.
        var ring = depth < 12 ? 0ul : depth < 30 ? 1ul : depth < 80 ? 2ul : depth < float.MaxValue ? 3ul : 4ul;
        // Bits 32 to 47 hold the surface, 16 to 31 the mesh, 1 to 15 the section and bit 0 the
        // mirroring, below the ring at bit 60. Equal items thus end up side by side, and
        // DrawMeshes can merge them.
        var sameness = ((ulong)surface.Id << 32) | ((ulong)mesh.Id << 16) | ((ulong)section << 1) | (item.Mirrored ? 1ul : 0);
        switch (surface.Shader.Order)
        {
            case Shader.Pass.Solid: _solids.Add((ring << 60) | sameness, item); break;
            case Shader.Pass.Overlay: _overlays.Add(sameness, item); break;
            default: _transparents.Add(FarFirst(depth, renderer), item); break;
        }
    }

    /// <summary>True when haze may differ noticeably between neighbouring vertices. Assumes evenly spread triangles, whose vertices are 2 ×
    /// radius / √count apart.</summary>
    private static bool IsCoarse(in Bounds bounds, int triangles)
    {
        const float Far = 14;
        // Compares squares to avoid the roots. With a radius of 50, 50 triangles are coarse, since
        // 10,000 > 9,800, but 52 are not, since 10,000 < 10,192.
        return bounds.Extents.LengthSquared() * 4 > Far * Far * triangles;
    }

    /// <summary>
    /// Sorts by order, then from far to near. Subtracting short.MinValue makes negative orders
    /// positive. The bits of non-negative floats rise with their value, so their complement falls:
    /// depth 20 gives 0xBE5FFFFF and comes before depth 10 with 0xBEDFFFFF. The clamp keeps out
    /// negative depths, whose sign bit would break this.
    /// </summary>
    private static ulong FarFirst(float depth, Renderer renderer) =>
        ((ulong)(renderer.SortingOrder - short.MinValue) << 32) | ~BitConverter.SingleToUInt32Bits(Math.Clamp(depth, 0, 1e6f));

    private void SetFrame(in Matrix4x4 toScreen, Vector3 eye, Light sun, Sky sky, float haze, int shadowSize, float seconds)
    {
        var full = toScreen * FrameUniforms.FullDepth;
        Matrix4x4.Invert(full, out var back);
        // _noSun gets a fixed direction instead of being asked for its object.
        var sunWay = sun == _noSun ? Vector3.Normalize(new Vector3(-0.5f, 0.7f, -0.6f)) : -sun.Object.Forward;
        _uniforms.Set(new FrameBlock
        {
            ToScreen = full,
            FromScreen = back,
            ToShadow = _shadows.ToMap,
            Eye = new Vector4(eye, seconds),
            SunWay = new Vector4(sunWay, shadowSize > 0 ? 1 : 0),
            Sun = Light(sun.Color) * sun.Intensity,
            Ambient = Light(sky.Ambient),
            Bounce = Light(sky.Ground),
            Zenith = Light(sky.Zenith),
            Dusk = Light(sky.Dusk),
            Horizon = Light(sky.Horizon) with { W = sky.Steepness },
            Ground = Light(sky.Ground),
            Subject = _subject is { } subject ? new Vector4(subject, MathF.Max(0.1f, Vector3.Distance(subject, eye))) : default,
            // A smaller share of haze is the same as a larger distance.
            Haze = new Vector4(
                sky.HazeDistance * sky.HazeDistance / 2 / MathF.Max(haze, 0.001f),
                haze > 0 ? 1 : 0, 0,
                MathF.Max(1.6f / Math.Max(1, shadowSize), 0.045f / sun.ShadowDistance)),
        });

        // Squaring approximates the conversion from display colours to linear light: 0.5 becomes
        // 0.25. It squares alpha too, which Horizon replaces with the steepness.
        static Vector4 Light(Color color) => (Vector4)color * (Vector4)color;
    }

    private void SetArea(Rect area)
    {
        var (x, y) = ((int)MathF.Round(area.X), (int)MathF.Round(area.Y));
        // At least one pixel each way, so that a tiny area still gives a valid viewport.
        var (width, height) = ((uint)MathF.Max(1, MathF.Round(area.Width)), (uint)MathF.Max(1, MathF.Round(area.Height)));
        _gl.Viewport(x, y, width, height);
        _gl.Scissor(x, y, width, height);
    }

    private void Clear(Camera camera)
    {
        // Clearing ignores the viewport but obeys the scissor box and the depth mask. The scissor
        // test therefore confines it to this view, and depth writing must be on.
        _gl.Enable(EnableCap.ScissorTest);
        _gl.Enable(EnableCap.DepthTest);
        _gl.Enable(EnableCap.CullFace);
        _gl.DepthFunc(DepthFunction.Lequal);
        _gl.DepthMask(true);
        var color = camera.BackgroundColor;
        _gl.ClearColor(color.R, color.G, color.B, 1);
        // With a background other than a colour, the existing picture stays until something is
        // drawn over it.
        _gl.Clear(ClearBufferMask.DepthBufferBit | (camera.Ground == Camera.Background.Color ? ClearBufferMask.ColorBufferBit : 0));
        _gl.Disable(EnableCap.ScissorTest);
    }

    private void DrawSky(GraphicsSettings settings)
    {
        const int Columns = 8;
        const int Rows = 48;
        _boundSurface = null;
        if (settings.PerPixelLight)
        {
            _sky.Use();
            _gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
            return;
        }
        _plainSky.Use();
        _gl.Uniform2(_skyCells, (float)Columns, Rows);
        _gl.Disable(EnableCap.CullFace);
        // Each of the 48 rows is one instance, a strip of 2 × 9 = 18 vertices that forms 8 cells.
        _gl.DrawArraysInstanced(PrimitiveType.TriangleStrip, 0, 2 * (Columns + 1), Rows);
        _gl.Enable(EnableCap.CullFace);
    }

    /// <summary>
    /// Uploads one place per entry in list order, then draws each run of equal neighbours as
    /// instances, starting at the run's list index. This depends on sorted lists for long runs, but
    /// not for a correct picture.
    /// </summary>
    private void DrawMeshes(DrawList list)
    {
        if (list.Count == 0)
            return;
        _places.Begin();
        for (var i = 0; i < list.Count; i++)
            _places.Add(PlaceOf(list[i].Renderer));
        _places.Upload();
        var waiting = 0;
        for (var i = 0; i < list.Count;)
        {
            ref readonly var item = ref list[i];
            var first = i;
            while (++i < list.Count && IsSame(item, list[i]))
                ;
            DrawMesh(item, first, i - first);
            // Counts indices over all instances: 20 copies of a mesh with 3,000 indices make
            // 60,000 and cause a flush.
            waiting += item.Indices * (i - first);
            if (waiting < Portion)
                continue;
            _gl.Flush();
            waiting = 0;
        }
        _gl.FrontFace(FrontFaceDirection.CW);
    }

    private void DrawMesh(in DrawList.Entry item, int firstPlace, int places)
    {
        // A mirrored object has its winding reversed, so culling would otherwise remove its front.
        _gl.FrontFace(item.Mirrored ? FrontFaceDirection.Ccw : FrontFaceDirection.CW);
        Use(item.Surface);
        _places.Draw(item.Mesh!, item.First, item.Indices, firstPlace, places);
    }

    /// <summary>Draws outlines as inverted hulls: the back faces of widened meshes, visible around the edges.</summary>
    private void DrawOutlines(Rect area)
    {
        var isBegun = false;
        for (var i = 0; i < _solids.Count; i++)
        {
            ref readonly var item = ref _solids[i];
            if (item.Renderer.Outline is not { A: > 0 } color)
                continue;
            if (!isBegun)
            {
                isBegun = true;
                _outline.Use();
                _boundSurface = null;
                var pixels = MathF.Max(1.3f, area.Height / 500);
                // Clip space is 2 units wide and high, hence the factor. A height of 1,000 gives 2
                // pixels; below 650 the minimum of 1.3 applies.
                _gl.Uniform2(_outlineWidth, 2 * pixels / area.Width, 2 * pixels / area.Height);
            }
            _gl.Uniform4(_outlineColor, color.R, color.G, color.B, 1);
            // The reverse of DrawMesh, so that culling leaves the back faces.
            _gl.FrontFace(item.Mirrored ? FrontFaceDirection.CW : FrontFaceDirection.Ccw);
            _places.Draw(item.Mesh!, item.First, item.Indices, i, 1);
        }
        _gl.FrontFace(FrontFaceDirection.CW);
    }

    /// <summary>
    /// Compares the objects rather than their ids, which may repeat. First tells the sections of a
    /// mesh apart.
    /// </summary>
    private static bool IsSame(in DrawList.Entry a, in DrawList.Entry b) =>
        a.Surface == b.Surface && a.Mesh == b.Mesh && a.First == b.First && a.Mirrored == b.Mirrored;

    /// <summary>
    /// A decal's square has sides of 1 and no height, so X and Z are scaled to its size.
    /// </summary>
    private static Matrix4x4 PlaceOf(Renderer renderer) => renderer is Decal decal
        ? Matrix4x4.CreateScale(decal.Size.X, 1, decal.Size.Z) * decal.Object.World
        : renderer.Object.World;

    private void DrawOverlays()
    {
        // Expects colours already multiplied by their alpha.
        _gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
        _gl.Enable(EnableCap.PolygonOffsetFill);
        // Pulls overlays towards the camera, so that they don't flicker against the surface they
        // lie on.
        _gl.PolygonOffset(-2, -4);
        DrawMeshes(_overlays);
        foreach (var decal in _decals)
            DrawProjected(decal);
        _gl.Disable(EnableCap.PolygonOffsetFill);
    }

    /// <summary>Projects the decal: draws the meshes in its box once more, with its picture.</summary>
    private void DrawProjected(Decal decal)
    {
        var surface = _surfaces.Get(decal.Material, _frame);
        var box = Matrix4x4.CreateScale(decal.Size) * decal.Object.World;
        // A box with a side of zero has no inverse and covers nothing, so it is skipped.
        if (!Matrix4x4.Invert(box, out var toBox))
            return;
        _decal.Use();
        _boundSurface = null;
        _gl.UniformMatrix4(_toBox, 1, false, (float*)&toBox);
        SetValues(_decal, surface);
        Bind("mainMap", _textures.Get(surface.MainMap ?? Textures.Spot, _frame));
        var bounds = decal.Bounds;
        _places.Begin();
        // Adds the solids that are skipped below too, so that a list index remains the index of
        // its place.
        for (var i = 0; i < _solids.Count; i++)
            _places.Add(_solids[i].Renderer.Object.World);
        _places.Upload();
        for (var i = 0; i < _solids.Count; i++)
        {
            ref readonly var item = ref _solids[i];
            if ((decal.Layers & (1 << item.Renderer.Object.Layer)) == 0 || !item.Renderer.Bounds.Overlaps(bounds))
                continue;
            _gl.FrontFace(item.Mirrored ? FrontFaceDirection.Ccw : FrontFaceDirection.CW);
            _places.Draw(item.Mesh!, item.First, item.Indices, i, 1);
        }
        _gl.FrontFace(FrontFaceDirection.CW);
    }

    /// <summary>
    /// Gathers places and squares in a first pass and draws in a second, so that meshes and
    /// billboards alternate in sorted order after a single upload.
    /// </summary>
    private void DrawTransparents(in Matrix4x4 view)
    {
        if (_transparents.Count == 0)
            return;
        _gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
        _places.Begin();
        _billboards.Begin();
        _billboardEnds.Clear();
        for (var i = 0; i < _transparents.Count; i++)
        {
            ref readonly var item = ref _transparents[i];
            _places.Add(item.Renderer.Object.World);
            if (item.Mesh == null)
                _billboards.Add(item.Renderer, (Color)item.Surface.Values[0], view, _textures.GetMargin(PictureOf(item), _frame));
            // Squares so far, including this entry. Ends of 4, 4 and 10 mean squares 0 to 3 for
            // the first entry, none for the mesh after it, and 4 to 9 for the third.
            _billboardEnds.Add(_billboards.Squares);
        }
        _places.Upload();
        _billboards.Upload();

        DrawCloakDepth();
        var square = 0;
        for (var i = 0; i < _transparents.Count; i++)
        {
            ref readonly var item = ref _transparents[i];
            if (item.Mesh != null)
            {
                DrawMesh(item, i, 1);
                continue;
            }
            if (_billboardEnds[i] > square)
                DrawBillboards(item, square, _billboardEnds[i] - square);
            square = _billboardEnds[i];
        }
        _gl.FrontFace(FrontFaceDirection.CW);
    }

    /// <summary>Draws a cloaked tank's depth first, so that its inside isn't visible through the outside.</summary>
    private void DrawCloakDepth()
    {
        for (var i = 0; i < _transparents.Count; i++)
        {
            ref readonly var item = ref _transparents[i];
            if (item.Surface.Shader != Shader.Cloak || item.Mesh == null)
                continue;
            _gl.ColorMask(false, false, false, false);
            _gl.DepthMask(true);
            // The colour pass later draws the same depth again, which passes because Clear sets
            // the comparison to less or equal.
            DrawMesh(item, i, 1);
            _gl.DepthMask(false);
            _gl.ColorMask(true, true, true, true);
        }
    }

    private void DrawBillboards(in DrawList.Entry item, int first, int count)
    {
        (item.Surface.Shader == Shader.Glow ? _glowingBillboard : _billboard).Use();
        // The program was changed without Use, so the next mesh has to select its own again.
        _boundSurface = null;
        Bind("mainMap", _textures.Get(PictureOf(item), _frame));
        _gl.Disable(EnableCap.CullFace);
        _billboards.Draw(first, count);
        _gl.Enable(EnableCap.CullFace);
    }

    private static Texture PictureOf(in DrawList.Entry item) =>
        item.Surface.MainMap ?? (item.Renderer is RibbonRenderer ? Textures.Band : Textures.Spot);

    private void Use(Surface surface)
    {
        if (_boundSurface == surface)
            return;
        // Also true when nothing is recorded, so the program is then selected anew. Surfaces that
        // share a program change only values and textures.
        if (_boundSurface?.Program != surface.Program)
            surface.Program.Use();
        _boundSurface = surface;
        SetValues(surface.Program, surface);
        if (surface.MainMap != null)
            Bind("mainMap", _textures.Get(surface.MainMap, _frame));
        if (surface.PatternMap != null)
            Bind("patternMap", _textures.Get(surface.PatternMap, _frame));
        if (surface.DecalMap != null)
            Bind("decalMap", _textures.Get(surface.DecalMap, _frame));
    }

    private void SetValues(ShaderProgram program, Surface surface)
    {
        fixed (Vector4* values = surface.Values)
            _gl.Uniform4(program.Surface, Surface.Size, (float*)values);
    }

    private void ForgetBindings()
    {
        _boundSurface = null;
        // Zero wouldn't do as the mark for unknown, because Draw binds 0 when there is no shadow
        // map and that call would be skipped.
        Array.Fill(_boundMaps, uint.MaxValue);
    }

    private void Bind(string map, uint texture)
    {
        var unit = ShaderProgram.UnitOf(map);
        if (_boundMaps[unit] == texture)
            return;
        _boundMaps[unit] = texture;
        _gl.ActiveTexture(TextureUnit.Texture0 + unit);
        _gl.BindTexture(TextureTarget.Texture2D, texture);
    }

    private static Mesh MakeSquare() => new("Square")
    {
        Vertices = [new(-0.5f, 0, -0.5f), new(-0.5f, 0, 0.5f), new(0.5f, 0, 0.5f), new(0.5f, 0, -0.5f)],
        Uvs = [new(0, 0), new(0, 1), new(1, 1), new(1, 0)],
        Triangles = [0, 1, 2, 0, 2, 3],
    };
}
