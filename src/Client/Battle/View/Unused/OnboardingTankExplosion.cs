/*
 * Blows a model apart with physics. Explode sorts the object's children by tag: ignored ones stay
 * as they are, tracks lose their renderer, and the others go to Throw, which gives them a body and
 * a collider and pushes them away from a common centre. It also sets _exploded, which lets OnFrame
 * turn the main camera to the two reference objects until the component disables itself.
 */
using Duskroll.Battle.View.Onboarding;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.View.Unused;

/// <summary>Explodes a model into its parts, the children of its object, while the camera follows them.</summary>
public sealed class OnboardingTankExplosion : Component
{
    /// <summary>Children with this tag aren't affected; tracks are only hidden.</summary>
    public const string IgnoredTag = "IgnoreExplosion";
    public const string TrackTag = "TankTrack";

    private const float WatchTime = 5;

    private bool _exploded;

    public float Force { get; init; } = 45;

    public Vector3 CenterOffset { get; init; }

    public float Radius { get; init; }

    public float Drag { get; init; }

    public float AngularDrag { get; init; } = 2;

    /// <summary>In kilograms per cubic metre.</summary>
    public float MaterialDensity { get; init; } = 1;

    /// <summary>The camera looks at the midpoint between these two.</summary>
    public SceneObject? ReferenceTransform1 { get; init; }

    public SceneObject? ReferenceTransform2 { get; init; }

    public void Explode()
    {
        _exploded = true;
        var centre = Object.Position + CenterOffset;
        // Iterates over a copy, so that a change to the child list during the loop can't disturb
        // it.
        foreach (var part in Object.Children.ToList())
        {
            if (part.Tag == IgnoredTag)
                continue;
            if (part.Tag == TrackTag)
                part.Get<MeshRenderer>()?.Enabled = false;
            else
                Throw(part, centre);
        }
        // Ends only the camera's following; the thrown parts keep their bodies.
        After(WatchTime, () => Enabled = false);
    }

    protected override void OnFrame()
    {
        // If either reference is missing, the camera is left alone while the parts still fly.
        if (_exploded && ReferenceTransform1.Exists() && ReferenceTransform2.Exists())
            Camera.Main?.Object.LookAt((ReferenceTransform1.Position + ReferenceTransform2.Position) / 2);
    }

    private void Throw(SceneObject part, Vector3 centre)
    {
        part.Layer = Layers.ExplodingTank;
        var body = part.Get<RigidBody>() ?? part.Add(new RigidBody());
        if (part.Get<BoxCollider>() is { } box)
        {
            box.Enabled = true;
            // Reached only for parts that have a box too; a part with just a capsule gets a new
            // box below, and its capsule isn't touched.
            part.Get<CapsuleCollider>()?.Enabled = true;
        }
        else
        {
            // A part without a mesh gets a box of one unit at its origin.
            var bounds = part.Get<MeshRenderer>()?.Mesh?.Bounds ?? new Bounds(default, Vector3.One);
            box = part.Add(new BoxCollider { Center = bounds.Center, Size = bounds.Size });
        }
        var size = box.Bounds.Size;
        // Volume of the collider's bounds times density: 2 × 1 × 0.5 at density 1 gives a mass of
        // 1.
        body.Mass = size.X * size.Y * size.Z * MaterialDensity;
        // Switched off before the explosion is applied, since a kinematic body doesn't respond to
        // forces.
        body.Kinematic = false;
        body.UseGravity = true;
        body.AddExplosion(Force, centre, Radius, lift: 1);
        (body.Drag, body.AngularDrag) = (Drag, AngularDrag);
    }
}
