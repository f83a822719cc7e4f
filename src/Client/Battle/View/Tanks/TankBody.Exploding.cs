/*
 * Takes the tank apart and puts it together again. Explode saves the local transform of the
 * children, throws those with a rigid body and hides most others; Gather may then be called
 * repeatedly with a rising value to bring the thrown parts back, and Respawn restores the saved
 * state exactly. _isInParts is true from Explode to Respawn and makes Gather do nothing outside
 * that time. With OnboardingExplosion the tank is never taken apart.
 */
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.View.Tanks;

// Explosion into parts, and reassembly for the respawn.
public sealed partial class TankBody
{
    /// <summary>Maximum distance in metres from which torn-off parts fly back when the tank is reassembled, so that the player sees
    /// them.</summary>
    private const float GatherReach = 6;

    /// <summary>
    /// Where each child belongs on the intact tank.
    /// </summary>
    private readonly Dictionary<SceneObject, SavedTransform> _childParts = [];
    /// <summary>
    /// Where each part starts its way back; filled by the first Gather after an explosion.
    /// </summary>
    private readonly Dictionary<SceneObject, SavedTransform> _thrownParts = [];
    private TankBlast? _blast;
    /// <summary>
    /// Also keeps UpdateBlobShadow from showing the shadow of a wreck.
    /// </summary>
    private bool _isInParts;

    /// <summary>Whether the wreck stays in one piece.</summary>
    public bool OnboardingExplosion { get; init; }

    /// <summary>Explosion effect in the world.</summary>
    public Template? BlastTemplate { get; init; }

    public override void Explode()
    {
        ExplodedVisual.Active = true;
        VisualCustoms.BurnOutMaterial();
        if (_isInParts)
            return;
        _blast?.Play(Object.Position);
        if (OnboardingExplosion)
            return;
        _isInParts = true;
        // Entries of an earlier explosion would keep Gather from recording where the parts landed
        // this time.
        _thrownParts.Clear();
        if (IsFestive)
        {
            Play(TankBeatVFX);
            ShowMoveVFX(false);
        }
        foreach (var child in Object.Children)
        {
            // Neither saved nor hidden, so it stays as it is through explosion and respawn.
            if (child.Name == "VFX")
                continue;
            // Saved before the child is thrown or hidden, as Respawn needs the values of the
            // intact tank.
            _childParts[child] = new SavedTransform(child.LocalPosition, child.LocalRotation, child.Active);
            if (child.Name == "Exploded")
                continue;
            if (child.Get<RigidBody>() is { } body)
                Throw(child, body);
            else
                child.Active = false;
        }
    }

    /// <summary>Moves the parts back towards the tank, from 0 (where they landed) to 1 (assembled). <see cref="Respawn"/> completes
    /// it.</summary>
    public void Gather(float way)
    {
        if (!_isInParts)
            return;
        foreach (var (child, saved) in _childParts)
        {
            if (child.Get<RigidBody>() is not { } body)
                continue;
            if (!_thrownParts.ContainsKey(child))
            {
                // A part 12 m away is scaled by 0.5 and starts at 6 m; one at 3 m starts where it
                // lies. The lower limit of 0.01 prevents a division by zero.
                var away = child.LocalPosition - saved.Position;
                _thrownParts[child] = new SavedTransform(
                    saved.Position + (away * MathF.Min(1, GatherReach / MathF.Max(0.01f, away.Length()))),
                    child.LocalRotation, child.Active);
                SwitchColliders(child, false);
            }
            // Physics stays enabled for rendering, so the velocity is reset.
            (body.Velocity, body.AngularVelocity) = (default, default);
            // Interpolates from the fixed start, not from the current position, so the result
            // depends only on the given value and not on the number of calls.
            var from = _thrownParts[child];
            (child.LocalPosition, child.LocalRotation) =
                (Vector3.Lerp(from.Position, saved.Position, way), Quaternion.Slerp(from.Rotation, saved.Rotation, way));
        }
    }

    public override void Respawn()
    {
        if (OnboardingExplosion)
            return;
        if (TankBeatVFX.Exists())
            TankBeatVFX.Active = false;
        if (TankHitVFX.Exists())
            TankHitVFX.Active = false;
        ShowMoveVFX(true);
        if (!_isInParts)
            return;
        _isInParts = false;
        foreach (var (child, saved) in _childParts)
        {
            if (child.Get<RigidBody>() is { } body)
            {
                // Stops physics from moving the part after it is put back. The colliders are
                // switched off here too, since Gather may not have been called.
                body.Kinematic = true;
                SwitchColliders(child, false);
            }
            (child.LocalPosition, child.LocalRotation, child.Active) = (saved.Position, saved.Rotation, saved.Active);
        }
    }

    private void MakeBlast()
    {
        if (BlastTemplate?.Make() is not { } made)
            return;
        // In the scene rather than on the tank, so the blast stays where it was when the tank is
        // hidden or moved.
        PutIntoWorld(made);
        _blast = made.Get<TankBlast>();
    }

    private void Throw(SceneObject part, RigidBody body)
    {
        SwitchColliders(part, true);
        part.Layer = Layers.ExplodingTank;
        // A mass of 1 or less is replaced by the volume of the box: 2 x 1 x 1.5 m gives 3.
        if (body.Mass <= 1 && part.Get<BoxCollider>() is { } box)
        {
            var size = box.Bounds.Size;
            body.Mass = size.X * size.Y * size.Z;
        }
        // Comes before the explosion, because forces don't move a kinematic body.
        body.Kinematic = false;
        (body.Drag, body.AngularDrag) = (0, 2);
        body.AddExplosion(45, Object.Position + new Vector3(0, 0, 0.5f), 0, lift: 2);
    }

    private static void SwitchColliders(SceneObject part, bool on)
    {
        // Covers only box and capsule colliders on the part itself, not those on its children.
        foreach (var component in part.Components)
        {
            if (component is BoxCollider or CapsuleCollider)
                component.Enabled = on;
        }
    }

    /// <summary>Position of a part relative to the tank, which may have moved since.</summary>
    private readonly record struct SavedTransform(Vector3 Position, Quaternion Rotation, bool Active);
}
