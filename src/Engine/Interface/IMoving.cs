namespace Duskroll.Engine.Interface;

/// Something in motion on the interface: a pressed button, a list that was flung. The display moves it each frame until it
/// rests, so that what rests costs nothing.
internal interface IMoving
{
    /// Moves on by unscaled seconds; false once it rests.
    bool Advance(float delta);
}
