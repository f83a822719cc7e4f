using Duskroll.Players;

namespace Duskroll.Home;

/// <summary>What stands on the home screen while there is something to see or to press. Its class says where, with a
/// <see cref="HomePartAttribute"/>, or a <see cref="HomeList"/> brings it.</summary>
public interface IHomePart
{
    /// <summary>Asked in every frame, so it takes no memory.</summary>
    bool IsThere => true;

    /// <summary>How many new things wait there.</summary>
    int News => 0;

    /// <summary>Whether the next step there costs nothing.</summary>
    bool IsFree => false;

    /// <summary>How much is saved there now, as a part of the price.</summary>
    float Saving => 0;

    /// <summary>When it began. Of banners the newest stands first, and those without a date behind the others.</summary>
    DateTime? Start => null;

    /// <summary>Among more parts than this one it gives way.</summary>
    int MostTogether => int.MaxValue;

    /// <summary>Told of the player at first and after any change, also while it isn't there.</summary>
    void Refresh(LocalProfile profile)
    {
    }
}
