using Duskroll.Engine.Physics;

namespace Duskroll.Battle.View.Tanks;

/// <summary>A point of a tank's running gear that settles on the ground.</summary>
public sealed class TankVisualSuspension : Component
{
    /// <summary>Metres a second at which it gives way.</summary>
    private const float Speed = 1;

    private float[] _childrenPosDiff = [];
    private Vector3 _originalLocalPos;

    /// <summary>The height that it keeps above the ground.</summary>
    public float GroundDistance { get; init; } = 0.3f;

    /// <summary>How far above its place at rest it looks for the ground.</summary>
    public float MaxCompression { get; init; } = 0.3f;

    public int HitMask { get; init; } = Layers.Mask(Layers.Default, Layers.Bump);

    /// <summary>Nodes elsewhere in the model that go up and down with it.</summary>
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
