using Duskroll.Engine.Animation;

namespace Duskroll.Ui.Unused;

/// Plays its object's sweep of light whenever it is switched on.
public sealed class Sweep : Component
{
    protected override void OnEnabled() => Get<AnimationPlayer>()?.Play("sweep02");
}
