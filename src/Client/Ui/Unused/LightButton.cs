using Duskroll.Engine.Animation;

namespace Duskroll.Ui.Unused;

/// <summary>Plays its object's light whenever it is switched on.</summary>
public sealed class LightButton : Component
{
    protected override void OnEnabled() => Get<AnimationPlayer>()?.Play("light002");
}
