/*
 * Hangs a cable with lights on a tank model and controls which of them glow. Build measures the
 * tank with FindTop, collects the points of the curve with Hang, joins the cable into one mesh and
 * adds a light per point through AddLight. Build, Lit and OnFrame share _lights, where the index
 * decides when a light comes on and how it twinkles. Lit only reaches lights that Build has
 * already added.
 */
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;

namespace Duskroll.Garage.Windows;

/// <summary>String of lights on a tank, from its rear over the antenna to the muzzle, with a star on top. Unlit bulbs are dark.</summary>
public sealed class FairyLights(TankModel tank) : Component
{
    /// <summary>
    /// Also the modulus in Lit, so it must share no factor with Stride. As 56 and 23 share none, 56
    /// successive indexes give 56 different remainders.
    /// </summary>
    public const int Count = 56;

    private const float Sag = 0.16f;
    private const float BulbSize = 0.035f;
    private const float GlowSize = 0.26f;

    /// <summary>Distributes the lit bulbs over the string.</summary>
    private const int Stride = 23;
    private const float TurnsASecond = 0.5f;

    private static readonly Color[] _colors = [new(0xFFE2A0), new(0xFF6A5A), new(0x8FD8FF), new(0xFFFFFF), new(0xFFB14A)];
    private static readonly Color _dark = new(0x2A2C30);

    private readonly List<(MeshRenderer Bulb, MeshRenderer Glow, Color Color)> _lights = [];
    /// <summary>
    /// Starts below zero so that the first assignment, even of 0, isn't skipped as unchanged.
    /// </summary>
    private int _lit = -1;

    /// <summary>World position of the star.</summary>
    [ForTests]
    public Vector3 Star => _lights[0].Glow.Object.Position;

    /// <summary>Number of lit bulbs.</summary>
    public int Lit
    {
        get => _lit;
        set
        {
            if (_lit == value)
                return;
            _lit = value;
            // Scatters the lit bulbs instead of filling the string from one end. A value of 3
            // lights the indexes 22, 39 and 56 besides the star, since their products with 23
            // leave 2, 1 and 0 when divided by 56. A higher value keeps these and adds others.
            for (var i = 0; i < _lights.Count; i++)
            {
                // The first light is the star, which is lit as soon as any light is.
                var isLit = value > 0 && (i == 0 || i * Stride % Count < value);
                _lights[i].Bulb.Material!.Color = isLit ? _lights[i].Color : _dark;
                _lights[i].Glow.Object.Active = isLit;
            }
        }
    }

    protected override void Build()
    {
        var (tip, tail) = FindTop();
        // The points are in the tank's space but become local positions of children, so this
        // component's object has to share the tank's origin and rotation.
        Matrix4x4.Invert(tank.Object.World, out var toTank);
        var muzzle = Vector3.Transform(tank.Muzzle.Position, toTank);
        var way = new List<Vector3>();
        Hang(way, tail, tip, Count / 3);
        Hang(way, tip, muzzle, Count - (Count / 3) - 6);
        Hang(way, muzzle, muzzle with { Y = muzzle.Y - 0.75f }, 6);
        var cable = new MeshBuilder { Bevel = 0, Color = Color.White };
        for (var i = 1; i < way.Count; i++)
        {
            var (from, to) = (way[i - 1], way[i]);
            cable.Place = Matrix4x4.CreateFromQuaternion(Maths.LookRotation(to - from)) * Matrix4x4.CreateTranslation((from + to) / 2);
            cable.Box(0.012f, 0.012f, Vector3.Distance(from, to));
        }
        var black = new Material(Shader.Solid, "Cable") { Color = new(0x14181A) };
        Object.AddChild(new MeshRenderer(cable.ToMesh("Cable"), black) { CastsShadow = false }.Object);
        var (bulb, glow) =
            (new MeshBuilder { Bevel = 0, Color = Color.White }.Box(BulbSize, BulbSize, BulbSize).ToMesh("Bulb"), MakeStar());
        // Has to be added first, since Star and Lit take index 0 for the star.
        AddLight(tip with { Y = tip.Y + 0.08f }, _colors[0], bulb, glow, 3.4f);
        for (var i = 0; i < way.Count; i++)
            AddLight(way[i], _colors[i % _colors.Length], bulb, glow, 1.3f);
    }

    /// <summary>The bulbs twinkle independently.</summary>
    protected override void OnFrame()
    {
        if (Camera.Main is not { } camera)
            return;
        for (var i = 0; i < _lights.Count; i++)
        {
            if (!_lights[i].Glow.ActiveInScene)
                continue;
            _lights[i].Glow.Object.Rotation = camera.Object.Rotation;
            // Swings between 0.6 and 1 once every two seconds; the 1.7 radians per index keep
            // neighbours out of step.
            var shine = 0.8f + (0.2f * (float)Math.Sin((Clock.UnscaledTime * TurnsASecond * Math.Tau) + (i * 1.7)));
            _lights[i].Glow.Material!.Color = _lights[i].Color.Fade(shine);
        }
    }

    private static void Hang(List<Vector3> way, Vector3 from, Vector3 to, int count)
    {
        var depth = Sag * Vector3.Distance(from, to);
        // Later sections skip their first point, which the previous section has already added.
        // Otherwise two bulbs would coincide and the cable would get a segment without length.
        for (var i = way.Count == 0 ? 0 : 1; i <= count; i++)
        {
            var part = (float)i / count;
            // Parabola that is 0 at both ends and deepest in the middle. Over a distance of 2 the
            // depth is 0.32, and the point at a quarter hangs 4 * 0.32 * 0.25 * 0.75 = 0.24 lower.
            way.Add(Vector3.Lerp(from, to, part) - new Vector3(0, 4 * depth * part * (1 - part), 0));
        }
    }

    /// <summary>Quad for the glow, which is turned towards the camera.</summary>
    private static Mesh MakeStar()
    {
        const float half = GlowSize / 2;
        return new Mesh("Glow")
        {
            Vertices = [new(-half, -half, 0), new(half, -half, 0), new(half, half, 0), new(-half, half, 0)],
            Normals = [-Vector3.UnitZ, -Vector3.UnitZ, -Vector3.UnitZ, -Vector3.UnitZ],
            Uvs = [new(0, 0), new(1, 0), new(1, 1), new(0, 1)],
            Triangles = [0, 2, 1, 0, 3, 2],
        };
    }

    private void AddLight(Vector3 place, Color color, Mesh bulb, Mesh glow, float size)
    {
        // Each light has its own materials, since Lit and OnFrame recolour them one by one; the
        // meshes are shared.
        var shine = new Material(Shader.Glow, "Glow") { Color = color };
        shine.SetTexture("_MainTex", Textures.Spot);
        var light = (new MeshRenderer(bulb, new Material(Shader.Solid, "Bulb") { Color = _dark })
        {
            CastsShadow = false,
        }, new MeshRenderer(glow, shine) { CastsShadow = false }, color);
        foreach (var part in (ReadOnlySpan<MeshRenderer>)[light.Item1, light.Item2])
        {
            (part.Object.LocalPosition, part.Object.LocalScale) = (place, new(size));
            Object.AddChild(part.Object);
        }
        _lights.Add(light);
    }

    /// <summary>Finds the tip of the antenna and the top centre of the rear.</summary>
    private (Vector3 Tip, Vector3 Tail) FindTop()
    {
        Matrix4x4.Invert(tank.Object.World, out var toTank);
        var tip = Vector3.Zero;
        foreach (var part in tank.Object.GetAllBelow<MeshRenderer>())
        {
            if (part.Mesh is not { } mesh || !part.ActiveInScene)
                continue;
            // Leads from the part's space through the world into the tank's, so that height is
            // measured along the tank's own up axis even if it stands tilted.
            var place = part.Object.World * toTank;
            foreach (var vertex in mesh.Vertices)
            {
                if (Vector3.Transform(vertex, place) is var at && at.Y > tip.Y)
                    tip = at;
            }
        }
        return (tip, new(0, tank.Design.Hull.Height, -tank.Design.Hull.Length / 2));
    }
}
