namespace Duskroll.Engine.Animation;

/// <summary>Base of components that advance in the frame's animation phase. Disabling one freezes its pose and time.</summary>
public abstract class Animated : Component
{
    private protected Animated()
    {
    }

    protected override void OnEnabled() => Host.Get<AnimationRound>().Add(this);

    protected override void OnDisabled() => Host.Get<AnimationRound>().Remove(this);

    internal abstract void Advance(float seconds);
}
