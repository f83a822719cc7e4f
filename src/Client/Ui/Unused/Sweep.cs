using Duskroll.Engine.Animation;

namespace Duskroll.Ui.Unused;

/// <summary>Plays its object's sweep of light whenever it is switched on.</summary>
public sealed class Sweep : Component
{
    protected override void OnEnabled() => Get<AnimationPlayer>()?.Play("sweep02");
}
