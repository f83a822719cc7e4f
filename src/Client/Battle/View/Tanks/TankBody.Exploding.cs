using Duskroll.Engine.Physics;

namespace Duskroll.Battle.View.Tanks;

// The tank bursts into its parts, and is put together again.
public sealed partial class TankBody
{
    /// <summary>What has fallen farther comes back from here, or nobody would see it come.</summary>
    private const float GatherReach = 6;

    private readonly Dictionary<SceneObject, SavedTransform> _childParts = [];
    private readonly Dictionary<SceneObject, SavedTransform> _thrownParts = [];
    private TankBlast? _blast;
    private bool _isInParts;

    /// <summary>The wreck is shown, but no part flies.</summary>
    public bool OnboardingExplosion { get; init; }

    /// <summary>What is seen in the world of the tank's end, beside the wreck.</summary>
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
        _thrownParts.Clear();
        if (IsFestive)
        {
            Play(TankBeatVFX);
            ShowMoveVFX(false);
        }
        foreach (var child in Object.Children)
        {
            if (child.Name == "VFX")
                continue;
            _childParts[child] = new SavedTransform(child.LocalPosition, child.LocalRotation, child.Active);
            if (child.Name == "Exploded")
                continue;
            if (child.Get<RigidBody>() is { } body)
                Throw(child, body);
            else
                child.Active = false;
        }
    }

    /// <summary>Brings the parts back some of the way, from 0 where they were thrown to 1 where they belong. It is whole once it
    /// respawns.</summary>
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
                var away = child.LocalPosition - saved.Position;
                _thrownParts[child] = new SavedTransform(
                    saved.Position + (away * MathF.Min(1, GatherReach / MathF.Max(0.01f, away.Length()))),
                    child.LocalRotation, child.Active);
                SwitchColliders(child, false);
            }
            // It is seen as long as physics moves it, but it mustn't fall on the way.
            (body.Velocity, body.AngularVelocity) = (default, default);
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
        PutIntoWorld(made);
        _blast = made.Get<TankBlast>();
    }

    private void Throw(SceneObject part, RigidBody body)
    {
        SwitchColliders(part, true);
        part.Layer = Layers.ExplodingTank;
        if (body.Mass <= 1 && part.Get<BoxCollider>() is { } box)
        {
            var size = box.Bounds.Size;
            body.Mass = size.X * size.Y * size.Z;
        }
        body.Kinematic = false;
        (body.Drag, body.AngularDrag) = (0, 2);
        body.AddExplosion(45, Object.Position + new Vector3(0, 0, 0.5f), 0, lift: 2);
    }

    private static void SwitchColliders(SceneObject part, bool on)
    {
        foreach (var component in part.Components)
        {
            if (component is BoxCollider or CapsuleCollider)
                component.Enabled = on;
        }
    }

    /// <summary>A part's place on the tank, so that it fits wherever the tank is by then.</summary>
    private readonly record struct SavedTransform(Vector3 Position, Quaternion Rotation, bool Active);
}
