using Duskroll.Battle.View.Hud;
using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Unused;

/// <summary>Lies where another rectangle lies in its own parent.</summary>
public sealed class FollowTargetPosition(Widget target) : Component
{
    protected override void OnFrame() => Object.LocalPosition = target.Object.LocalPosition;
}
