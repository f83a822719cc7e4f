using Duskroll.Engine.Drawing;

namespace Duskroll.Engine.Models;

/// <summary>Builds the meshes of one tank design. The hull stands on the ground around the origin with its nose along z; the turret's
/// origin is the centre of its ring.</summary>
internal sealed partial class TankKit
{
    private const float BeltThickness = 0.075f;

    /// <summary>Alpha of the colours that patterns don't cover.</summary>
    private const float Unpainted = 0.5f;

    private static readonly Color _iron = new(0x3A3F3D, Unpainted);
    private static readonly Color _darkIron = new(0x262A29, Unpainted);
    private static readonly Color _lens = new(0xE8DDB5, Unpainted);

    private readonly TankDesign _design;
    private readonly float _tolerance;
    private readonly Color _trim;

    public TankKit(TankDesign design, bool coarse = false, bool far = false)
    {
        (_design, IsCoarse, _tolerance) = (design, coarse, far ? 0.05f : 0);
        Paint = Color.TryParse(design.Paint, out var paint) ? paint : new Color(0x6B7A54);
        _trim = Color.TryParse(design.Trim, out var trim) ? trim : MeshBuilder.Scale(Paint, 0.8f);
        Profile = MakeProfile();
        Belt = MakeBelt();
        _decal = PlaceDecal();
    }

    public bool IsCoarse { get; }

    public Color Paint { get; }

    /// <summary>The hull's outline from the side, as z and y.</summary>
    public Vector2[] Profile { get; }

    public float Half => _design.Hull.Length / 2;

    public float Clearance => MathF.Min(0.42f, _design.Hull.Height * 0.24f);

    /// <summary>Height at which the hull widens over the tracks.</summary>
    public float FenderHeight => _design.Tracks.Height + 0.06f;

    /// <summary>Distance from the tank's centre to that of a track.</summary>
    public float TrackPlace => (_design.Hull.Width - _design.Tracks.Width) / 2;

    public float TurretBack => TurretFront - _design.Turret.Length;

    public float TurretFront => _design.Turret.Front;

    public float GunHeight => _design.Turret.Height * 0.48f;

    public Vector3 Muzzle => new(0, GunHeight, TurretFront + _design.Gun.Length);

    public bool Has(TankDesign.Fitting fitting) => _design.Fittings.Contains(fitting);

    private bool Has(TankDesign.Standard thing) => !_design.Without.Contains(thing);

    /// <summary>Builds a part with a simplified mesh for large distances.</summary>
    public Mesh Make(string name, Func<TankKit, MeshBuilder> part)
    {
        var mesh = part(this).ToMesh(name);
        mesh.Lod = new Mesh(name, simple => part(new TankKit(_design, IsCoarse, far: true)).Fill(simple));
        return mesh;
    }

    private Vector2 NoseEdge => Profile[2];

    private Vector2 NoseTop => Profile[3];

    private Vector2[] MakeProfile()
    {
        var hull = _design.Hull;
        var (half, height) = (hull.Length / 2, hull.Height);
        var edge = Math.Clamp(hull.NoseEdge, 0.3f, 0.85f) * height;
        return
        [
            new(-half + (hull.Length * 0.07f), Clearance),
            new(half - (hull.Length * 0.14f), Clearance),
            new(half, edge),
            new(half - (hull.Length * hull.Nose), height),
            new(-half + (hull.Length * hull.Tail), height),
            new(-half, MathF.Max(FenderHeight + 0.05f, height * 0.62f)),
        ];
    }

    private MeshBuilder Start(float bevel) => new()
    {
        Coarse = IsCoarse,
        Tolerance = _tolerance,
        Bevel = bevel,
        Color = Paint,
        // Baked dirt and ambient occlusion near the ground.
        Shade = (place, normal) => Maths.Lerp(0.66f, 1.04f, place.Y / 1.3f) * (normal.Y < -0.3f ? 0.7f : 1),
    };
}
