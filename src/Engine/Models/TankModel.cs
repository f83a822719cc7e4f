using Duskroll.Engine.Drawing;

namespace Duskroll.Engine.Models;

/// <summary>A tank to look at, made by <see cref="ModelKit"/>: the nodes, materials and effects that animate it. It stands on its
/// object's origin with its nose along z.</summary>
public sealed class TankModel : Component
{
    internal TankModel(TankDesign design) => Design = design;

    public TankDesign Design { get; }

    internal bool IsCoarse { get; init; }

    /// <summary>Rocks back when the gun fires; hull and turret are below it.</summary>
    public SceneObject Rocker { get; internal init; } = null!;

    /// <summary>The chassis: tilts when the tank speeds up.</summary>
    public SceneObject Chassis { get; internal init; } = null!;

    public SceneObject Turret { get; internal init; } = null!;

    /// <summary>At the muzzle, looking along the barrel.</summary>
    public SceneObject Muzzle { get; internal init; } = null!;

    /// <summary>Where a carried flag stands.</summary>
    public SceneObject Flag { get; internal init; } = null!;

    /// <summary>The burning wreck, off until the tank explodes.</summary>
    public SceneObject Exploded { get; internal init; } = null!;

    /// <summary>Keeps the effects that outlive an explosion.</summary>
    public SceneObject Effects { get; internal init; } = null!;

    public ParticleEffect[] Exhausts { get; internal init; } = [];

    /// <summary>A dark spot on the ground for pictures without real shadows; off at first.</summary>
    public SceneObject[] ShadowBlobs { get; internal init; } = [];

    /// <summary>On the ground under the middle of each track's tail.</summary>
    public SceneObject LeftSkidMark { get; internal init; } = null!;

    public SceneObject RightSkidMark { get; internal init; } = null!;

    public float SkidWidth => Design.Tracks.Width;

    /// <summary>All that is seen of the living tank.</summary>
    public Renderer[] Renderers { get; internal init; } = [];

    public MeshRenderer HullRenderer { get; internal init; } = null!;

    /// <summary>Takes patterns and decals.</summary>
    public Material BodyMaterial { get; internal init; } = null!;

    /// <summary>Its "_MainMap" scrolls along the belt, one metre a unit.</summary>
    public Material TrackMaterial { get; internal init; } = null!;

    /// <summary>For wheels and other parts that no pattern covers; their objects are tagged "IgnorePattern".</summary>
    public Material PlainMaterial { get; internal init; } = null!;

    /// <summary>The renderers named "Left track" and "Right track".</summary>
    public MeshRenderer[] Tracks { get; internal init; } = [];

    /// <summary>Points on the ends of the axles that follow the ground; each carries its wheel.</summary>
    public SceneObject[] Suspensions { get; internal init; } = [];

    public Wheel[] Wheels { get; internal init; } = [];

    /// <summary>Turns around its own x axis.</summary>
    public readonly record struct Wheel(SceneObject Node, float Radius);
}
