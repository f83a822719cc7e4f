using Duskroll.Engine.Physics;

namespace Duskroll.Battle.View.Tanks;

/// <summary>A wheel suspension that adapts to the ground.</summary>
public sealed class TankVisualSuspension : Component
{
    /// <summary>Vertical speed in metres per second.</summary>
    private const float Speed = 1;

    private float[] _childrenPosDiff = [];
    private Vector3 _originalLocalPos;

    /// <summary>Height above the ground in metres.</summary>
    public float GroundDistance { get; init; } = 0.3f;

    /// <summary>Maximum upward travel from the rest position, in metres.</summary>
    public float MaxCompression { get; init; } = 0.3f;

    public int HitMask { get; init; } = Layers.Mask(Layers.Default, Layers.Bump);

    /// <summary>Other nodes that move up and down with it.</summary>
    public SceneObject[] Followers { get; init; } = [];

    protected override void OnCreated()
    {
        _originalLocalPos = Object.LocalPosition;
        _childrenPosDiff = [.. Followers.Select(child => _originalLocalPos.Y - child.LocalPosition.Y)];
    }

    protected override void OnFrame()
    {
        var rest = Object.Parent?.ToWorld(_originalLocalPos) ?? _originalLocalPos;
        var start = rest + new Vector3(0, MaxCompression, 0);
        var goal = Host.Get<PhysicsWorld>().RayCast(start, -Vector3.UnitY, out var hit, GroundDistance + MaxCompression, HitMask)
            ? hit.Point + new Vector3(0, GroundDistance, 0)
            : rest;
        var position = Maths.MoveTowards(Object.Position, goal, Clock.Delta * Speed);
        Object.Position = position;
        var scale = new Vector3(Object.World.M21, Object.World.M22, Object.World.M23).Length();
        for (var i = 0; i < Followers.Length; i++)
            Followers[i].Position = Followers[i].Position with { Y = position.Y - (_childrenPosDiff[i] * scale) };
    }
}
