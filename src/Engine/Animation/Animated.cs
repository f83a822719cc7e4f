namespace Duskroll.Engine.Animation;

/// <summary>A component that moves on in the frame's animation phase. Switched off, it holds its pose and its place in time.</summary>
public abstract class Animated : Component
{
    private protected Animated()
    {
    }

    protected override void OnEnabled() => Host.Get<AnimationRound>().Add(this);

    protected override void OnDisabled() => Host.Get<AnimationRound>().Remove(this);

    internal abstract void Advance(float seconds);
}
