using Duskroll.Engine.Animation;

namespace Duskroll.Ui.Unused;

/// <summary>Plays its object's light sweep when it is enabled.</summary>
public sealed class Sweep : Component
{
    protected override void OnEnabled() => Get<AnimationPlayer>()?.Play("sweep02");
}
