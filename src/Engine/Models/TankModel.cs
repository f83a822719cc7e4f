using Duskroll.Engine.Drawing;

namespace Duskroll.Engine.Models;

/// A tank to look at, made by <see cref="ModelKit"/>: the nodes, materials and effects that animate it. It stands on its
/// object's origin with its nose along z.
public sealed class TankModel : Component
{
    internal TankModel(TankDesign design) => Design = design;

    public TankDesign Design { get; }

    internal bool IsCoarse { get; init; }

    /// Rocks back when the gun fires; hull and turret are below it.
    public SceneObject Rocker { get; internal init; } = null!;

    /// The chassis: tilts when the tank speeds up.
    public SceneObject Chassis { get; internal init; } = null!;

    public SceneObject Turret { get; internal init; } = null!;

    /// At the muzzle, looking along the barrel.
    public SceneObject Muzzle { get; internal init; } = null!;

    /// Where a carried flag stands.
    public SceneObject Flag { get; internal init; } = null!;

    /// The burning wreck, off until the tank explodes.
    public SceneObject Exploded { get; internal init; } = null!;

    /// Keeps the effects that outlive an explosion.
    public SceneObject Effects { get; internal init; } = null!;

    public ParticleEffect[] Exhausts { get; internal init; } = [];

    /// A dark spot on the ground for pictures without real shadows; off at first.
    public SceneObject[] ShadowBlobs { get; internal init; } = [];

    /// On the ground under the middle of each track's tail.
    public SceneObject LeftSkidMark { get; internal init; } = null!;

    public SceneObject RightSkidMark { get; internal init; } = null!;

    public float SkidWidth => Design.Tracks.Width;

    /// All that is seen of the living tank.
    public Renderer[] Renderers { get; internal init; } = [];

    public MeshRenderer HullRenderer { get; internal init; } = null!;

    /// Takes patterns and decals.
    public Material BodyMaterial { get; internal init; } = null!;

    /// Its "_MainMap" scrolls along the belt, one metre a unit.
    public Material TrackMaterial { get; internal init; } = null!;

    /// For wheels and other parts that no pattern covers; their objects are tagged "IgnorePattern".
    public Material PlainMaterial { get; internal init; } = null!;

    /// The renderers named "Left track" and "Right track".
    public MeshRenderer[] Tracks { get; internal init; } = [];

    /// Points on the ends of the axles that follow the ground; each carries its wheel.
    public SceneObject[] Suspensions { get; internal init; } = [];

    public Wheel[] Wheels { get; internal init; } = [];

    /// Turns around its own x axis.
    public readonly record struct Wheel(SceneObject Node, float Radius);
}
