using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Hud;

/// Lies where another rectangle lies in its own parent.
public sealed class FollowTargetPosition(Widget target) : Component
{
    protected override void OnFrame() => Object.LocalPosition = target.Object.LocalPosition;
}
