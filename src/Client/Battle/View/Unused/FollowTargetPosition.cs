using Duskroll.Battle.View.Hud;
using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Unused;

/// <summary>Copies the local position of another widget.</summary>
public sealed class FollowTargetPosition(Widget target) : Component
{
    protected override void OnFrame() => Object.LocalPosition = target.Object.LocalPosition;
}
