using Duskroll.Players;

namespace Duskroll.Home;

/// What stands on the home screen while there is something to see or to press. Its class says where, with a
/// <see cref="HomePartAttribute"/>.
public interface IHomePart
{
    /// Asked in every frame, so it takes no memory.
    bool IsThere => true;

    /// Whether something new waits there.
    bool HasNews => false;

    /// Told of the player at first and after any change, also while it isn't there.
    void Refresh(LocalProfile profile)
    {
    }
}
