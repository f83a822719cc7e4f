/*
 * Turns materials into surfaces, which hold shader values, textures and a compiled shader variant.
 * SetQuality has to run before Get, because Get compares each surface with the current quality and
 * the material's version and calls Translate when either differs. Translate copies the values,
 * gathers traits from the quality, textures and values, and has GetProgram look up or compile the
 * matching variant. Surfaces are cached by material, while programs are shared between surfaces
 * and kept until Dispose.
 */
using Duskroll.Engine.Drawing;
using Silk.NET.OpenGL;

namespace Duskroll.Desktop.Video;

/// <summary>Caches the surfaces of materials, and selects the cheapest shader variant that shows all their features.</summary>
internal sealed class SurfaceStore(GL gl) : IDisposable
{
    /// <summary>
    /// A surface holds a single program, and one material may be needed in several ways within a
    /// frame, so each way of showing it has its own cache.
    /// </summary>
    private readonly GpuCache<Material, Surface> _cache = new();
    private readonly GpuCache<Material, Surface> _wide = new();
    private readonly GpuCache<Material, Surface> _between = new();
    private readonly GpuCache<Material, Surface> _close = new();

    /// <summary>Surfaces of dissolving objects, by the share that is gone.</summary>
    private readonly GpuCache<Material, Surface>[] _dissolving = [new(), new(), new(), new()];
    private readonly Dictionary<(Shader Shader, Traits Traits), ShaderProgram> _programs = [];
    private readonly Material _missing = MakeMissing();
    private Traits _quality;
    private int _made;

    /// <summary>
    /// A combination of these flags is part of the key of _programs. A flag that makes no
    /// difference to a shader should be masked out first, or the same program is compiled twice.
    /// </summary>
    [Flags]
    private enum Traits
    {
        None = 0, Map = 1, Pattern = 2, Decal = 4, Grain = 8, Haze = 16, VertexLight = 32, Shadow1 = 64, Shadow2 = 128,
        Shadow3 = 256, Wide = 512, Between = 1024, Close = 2048, Rim = 4096, Gloss = 8192, Fine = 16384,
        UsualRim = 32768, Dissolving = 65536,
    }

    /// <summary>Sets the features of the current picture; surfaces are updated when they are next requested.</summary>
    public void SetQuality(GraphicsSettings settings, bool shadows, bool haze) =>
        _quality = (settings.PerPixelLight ? Traits.None : Traits.VertexLight)
            | (haze ? Traits.Haze : Traits.None)
            | (settings.Samples > 0 ? Traits.Fine : Traits.None)
            | (!shadows ? Traits.None : settings.SoftShadows ? Traits.Shadow3 : settings.Samples > 0 ? Traits.Shadow2 : Traits.Shadow1);

    /// <summary><paramref name="isWide"/>: the mesh has vertices so far apart that haze must be computed per pixel. With a
    /// <paramref name="fade"/>, the parts that hide the camera's subject are discarded, and a <paramref name="gone"/> share of all
    /// pixels.</summary>
    public Surface Get(Material? material, long frame, bool isWide = false, OcclusionFade fade = OcclusionFade.None, float gone = 0)
    {
        material ??= _missing;
        // Wideness matters to haze alone; without haze the ordinary surface serves and no further
        // variant is compiled.
        isWide &= (_quality & Traits.Haze) != 0;
        // Rounds down to one of four steps, so gone has to stay below 1. A share of 0.6 gives step
        // 2, whose surfaces carry the value 2 / 4 = 0.5.
        var step = (int)(gone * _dissolving.Length);
        // Dissolving takes precedence over both fades, and a fade over wideness.
        var (cache, trait) = fade switch
        {
            _ when gone > 0 => (_dissolving[step], Traits.Dissolving),
            OcclusionFade.Between => (_between, Traits.Between),
            OcclusionFade.Close => (_close, Traits.Close),
            _ => isWide ? (_wide, Traits.Wide) : (_cache, Traits.None),
        };
        // The id is cut to 16 bits to fit the sort keys of ViewDrawer. It repeats after 65,536
        // surfaces, which can only affect grouping, since ViewDrawer compares the surfaces
        // themselves before merging draws.
        if (!cache.TryGet(material, frame, out var surface))
            cache.Add(material, surface = new Surface(_made++ & 0xFFFF), frame);
        if (surface.Version != material.Version || surface.Quality != (int)_quality)
        {
            // Has to run before the step is written, because it fills Values[7] from the material.
            // Each step has its own cache, so the written value stays right until the next
            // translation.
            Translate(material, surface, trait);
            if (gone > 0)
                surface.Values[7].X = (float)step / _dissolving.Length;
        }
        return surface;
    }

    public void Evict(long oldest)
    {
        foreach (var cache in (ReadOnlySpan<GpuCache<Material, Surface>>)[_cache, _wide, _between, _close, .. _dissolving])
            cache.Evict(oldest);
    }

    public void Dispose()
    {
        foreach (var program in _programs.Values)
            program.Dispose();
    }

    private void Translate(Material material, Surface surface, Traits place)
    {
        (surface.Version, surface.Quality, surface.Shader) = (material.Version, (int)_quality, material.Shader);
        var map = material.Has("_MainMap") ? "_MainMap" : "_MainTex";
        var values = surface.Values;
        values[0] = material.GetVector("_Color");
        values[1] = material.GetVector("_Glow");
        values[2] = new Vector4(
            material.GetFloat("_RimIntensity"), material.GetFloat("_RimHardness"), material.GetFloat("_Gloss"),
            material.GetFloat("_Grain"));
        values[3] = Place(material, map);
        values[4] = Place(material, "_PatternMap");
        values[5] = Place(material, "_DecalMap");
        values[6] = new Vector4(
            material.GetFloat("_PatternLerp"), material.Has("_Haze") ? material.GetFloat("_Haze") : 1,
            material.GetFloat("_PatternLight"), 0);
        values[7] = material.Shader == Shader.Cloak
            ? new Vector4(
                material.GetFloat("_Retract"), material.GetFloat("_Base"), material.GetFloat("_Charge"), material.GetFloat("_MoveSpeed"))
            : new Vector4(material.GetFloat("_AlphaMin"));
        surface.MainMap = material.GetTexture(map);
        // Reads the share stored in values[6] above. A pattern with a share of 0 gets no texture,
        // and therefore no Pattern trait below.
        surface.PatternMap = values[6].X > 0 ? material.GetTexture("_PatternMap") : null;
        surface.DecalMap = material.GetTexture("_DecalMap");

        var traits = _quality | (surface.MainMap != null ? Traits.Map : Traits.None);
        if (material.Shader == Shader.Solid)
        {
            // Rim, gloss and grain are left out with vertex lighting, so materials that differ
            // only in these share a program.
            traits |= place | (surface.PatternMap != null ? Traits.Pattern : Traits.None)
                | (surface.DecalMap != null ? Traits.Decal : Traits.None)
                | ((_quality & Traits.VertexLight) != 0 ? Traits.None : FinesseOf(values[2]));
        }
        else
        {
            // Drops the quality and the place, so for these shaders a change of settings leads
            // back to the same program.
            traits &= Traits.Map;
            traits |= material.Shader == Shader.Cloak && surface.PatternMap != null ? Traits.Pattern : Traits.None;
        }
        surface.Program = GetProgram(material.Shader, traits);
    }

    /// <summary>Features that only per-pixel lighting has.</summary>
    private static Traits FinesseOf(Vector4 values) => (values.X == 0 ? Traits.None : values.Y == 3 ? Traits.UsualRim : Traits.Rim)
        | (values.Z > 0 ? Traits.Gloss : Traits.None)
        | (values.W != 0 ? Traits.Grain : Traits.None);

    /// <summary>
    /// Compiles a combination when it is first requested. Map and Haze on the solid shader, for
    /// example, give solid.frag with the shader's name in capitals, MAP and HAZE.
    /// </summary>
    private ShaderProgram GetProgram(Shader shader, Traits traits)
    {
        if (_programs.TryGetValue((shader, traits), out var program))
            return program;
        var switches = new List<string> { shader.Name.ToUpperInvariant() };
        foreach (var (trait, name) in _switches)
        {
            if (traits.HasFlag(trait))
                switches.Add(name);
        }
        var fragment = shader != Shader.Solid ? "clear.frag" : traits.HasFlag(Traits.VertexLight) ? "plain.frag" : "solid.frag";
        program = new ShaderProgram(gl, "solid.vert", fragment, [.. switches]);
        return _programs[(shader, traits)] = program;
    }

    /// <summary>
    /// Numbered switches exclude each other: Get picks one place, SetQuality at most one shadow
    /// level, and FinesseOf at most one rim.
    /// </summary>
    private static readonly (Traits, string)[] _switches =
    [
        (Traits.Map, "MAP"), (Traits.Pattern, "PATTERN"), (Traits.Decal, "DECAL"), (Traits.Grain, "GRAIN"), (Traits.Haze, "HAZE"),
        (Traits.VertexLight, "VERTEX_LIGHT"), (Traits.Shadow1, "SHADOW 1"), (Traits.Shadow2, "SHADOW 8"), (Traits.Shadow3, "SHADOW 16"),
        (Traits.Wide, "WIDE"), (Traits.Between, "FADE 1"), (Traits.Close, "FADE 2"), (Traits.Dissolving, "FADE 3"),
        (Traits.Rim, "RIM 1"), (Traits.UsualRim, "RIM 3"), (Traits.Gloss, "GLOSS"), (Traits.Fine, "FINE"),
    ];

    /// <summary>
    /// Packs the offset into X and Y and the scale into Z and W.
    /// </summary>
    private static Vector4 Place(Material material, string map) =>
        new(material.GetOffset(map), material.GetScale(map).X, material.GetScale(map).Y);

    private static Material MakeMissing()
    {
        var material = new Material(Shader.Solid, "Missing");
        material.SetTexture("_MainMap", Textures.Missing);
        return material;
    }
}
