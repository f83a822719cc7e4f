using Duskroll.Engine.Drawing;

namespace Duskroll.Engine.Models;

/// <summary>A tank's visible model, built by <see cref="ModelKit"/>: the objects, materials and effects that animate it. Stands on its
/// object's origin with its nose along z.</summary>
public sealed class TankModel : Component
{
    internal TankModel(TankDesign design) => Design = design;

    public TankDesign Design { get; }

    internal bool IsCoarse { get; init; }

    /// <summary>Rocks back when the gun fires; parent of hull and turret.</summary>
    public SceneObject Rocker { get; internal init; } = null!;

    /// <summary>Tilts when the tank accelerates.</summary>
    public SceneObject Chassis { get; internal init; } = null!;

    public SceneObject Turret { get; internal init; } = null!;

    /// <summary>At the muzzle; faces along the barrel.</summary>
    public SceneObject Muzzle { get; internal init; } = null!;

    /// <summary>Position of a carried flag.</summary>
    public SceneObject Flag { get; internal init; } = null!;

    /// <summary>The burning wreck, inactive until the tank explodes.</summary>
    public SceneObject Exploded { get; internal init; } = null!;

    /// <summary>Parent of effects that outlive an explosion.</summary>
    public SceneObject Effects { get; internal init; } = null!;

    public ParticleEffect[] Exhausts { get; internal init; } = [];

    /// <summary>Blob shadows for scenes without real ones; inactive by default.</summary>
    public SceneObject[] ShadowBlobs { get; internal init; } = [];

    /// <summary>On the ground below the rear end of each track.</summary>
    public SceneObject LeftSkidMark { get; internal init; } = null!;

    public SceneObject RightSkidMark { get; internal init; } = null!;

    public float SkidWidth => Design.Tracks.Width;

    /// <summary>Everything visible of the intact tank.</summary>
    public Renderer[] Renderers { get; internal init; } = [];

    public MeshRenderer HullRenderer { get; internal init; } = null!;

    /// <summary>Lamps that are lit, tagged "Lamp"; null for tanks without.</summary>
    public MeshRenderer? HullLamps { get; internal init; }

    public MeshRenderer? TurretLamps { get; internal init; }

    /// <summary>A fan that turns about its z axis as the tank drives; null for tanks without.</summary>
    public MeshRenderer? Fan { get; internal init; }

    /// <summary>Shows patterns and decals.</summary>
    public Material BodyMaterial { get; internal init; } = null!;

    /// <summary>Its "_MainMap" scrolls along the belt; one unit is a metre.</summary>
    public Material TrackMaterial { get; internal init; } = null!;

    /// <summary>For wheels and other parts without a pattern; their objects are tagged "IgnorePattern".</summary>
    public Material PlainMaterial { get; internal init; } = null!;

    /// <summary>The renderers named "Left track" and "Right track".</summary>
    public MeshRenderer[] Tracks { get; internal init; } = [];

    /// <summary>Ends of the axles, which follow the ground; each is the parent of its wheel.</summary>
    public SceneObject[] Suspensions { get; internal init; } = [];

    public Wheel[] Wheels { get; internal init; } = [];

    /// <summary>A wheel, which rotates about its x axis.</summary>
    public readonly record struct Wheel(SceneObject Node, float Radius);
}
