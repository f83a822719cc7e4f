namespace Duskroll.Engine.Interface;

/// <summary>A widget with an animation, such as a pressed button or a list after a fling. It is only advanced until the animation
/// ends.</summary>
internal interface IMoving
{
    /// <summary>Advances the animation by unscaled seconds. Returns false once it has ended.</summary>
    bool Advance(float delta);
}
