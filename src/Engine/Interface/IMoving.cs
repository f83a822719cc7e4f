namespace Duskroll.Engine.Interface;

/// <summary>Something in motion on the interface: a pressed button, a list that was flung. The display moves it each frame until it
/// rests, so that what rests costs nothing.</summary>
internal interface IMoving
{
    /// <summary>Moves on by unscaled seconds; false once it rests.</summary>
    bool Advance(float delta);
}
