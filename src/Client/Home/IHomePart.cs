using Duskroll.Players;

namespace Duskroll.Home;

/// What stands on the home screen while there is something to see or to press. Its class says where, with a
/// <see cref="HomePartAttribute"/>, or a <see cref="HomeList"/> brings it.
public interface IHomePart
{
    /// Asked in every frame, so it takes no memory.
    bool IsThere => true;

    /// How many new things wait there.
    int News => 0;

    /// Whether the next step there costs nothing.
    bool IsFree => false;

    /// How much is saved there now, as a part of the price.
    float Saving => 0;

    /// When it began. Of banners the newest stands first, and those without a date behind the others.
    DateTime? Start => null;

    /// Among more parts than this one it gives way.
    int MostTogether => int.MaxValue;

    /// Told of the player at first and after any change, also while it isn't there.
    void Refresh(LocalProfile profile)
    {
    }
}
