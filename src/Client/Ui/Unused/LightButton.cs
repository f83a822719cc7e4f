using Duskroll.Engine.Animation;

namespace Duskroll.Ui.Unused;

/// <summary>Plays its object's light animation when it is enabled.</summary>
public sealed class LightButton : Component
{
    protected override void OnEnabled() => Get<AnimationPlayer>()?.Play("light002");
}
