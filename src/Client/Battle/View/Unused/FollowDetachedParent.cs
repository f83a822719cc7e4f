using Duskroll.Battle.View.Hud;

namespace Duskroll.Battle.View.Unused;

/// <summary>Detaches itself from its parent, and keeps following its position and rotation, turned by 90°.</summary>
public sealed class FollowDetachedParent : Component
{
    private SceneObject? _parent;

    protected override void OnStart()
    {
        _parent = Object.Parent;
        Object.SetParent(null);
    }

    protected override void OnFrame()
    {
        if (_parent is { Destroyed: false })
            Object.SetPose(_parent.Position, _parent.Rotation * Maths.Euler(90, 0, 0));
    }
}
