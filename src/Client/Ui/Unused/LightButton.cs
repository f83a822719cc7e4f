using Duskroll.Engine.Animation;

namespace Duskroll.Ui.Unused;

/// Plays its object's light whenever it is switched on.
public sealed class LightButton : Component
{
    protected override void OnEnabled() => Get<AnimationPlayer>()?.Play("light002");
}
