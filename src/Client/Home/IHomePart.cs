using Duskroll.Players;

namespace Duskroll.Home;

/// <summary>A widget of the home screen that is only visible when it has something to offer. Its class has a
/// <see cref="HomePartAttribute"/>, or a <see cref="HomeList"/> creates it.</summary>
public interface IHomePart
{
    /// <summary>True while it is visible. Read every frame: must not allocate.</summary>
    bool IsThere => true;

    /// <summary>Number of new things behind it.</summary>
    int News => 0;

    /// <summary>True when the next thing behind it is free.</summary>
    bool IsFree => false;

    /// <summary>Current discount as a fraction of the price.</summary>
    float Saving => 0;

    /// <summary>Start of the event. Banners are sorted by it, newest first; those without a date come last.</summary>
    DateTime? Start => null;

    /// <summary>Hidden while more widgets than this, itself included, are available at its position.</summary>
    int MaxTogether => int.MaxValue;

    /// <summary>Updates it after any change of the profile, also while it is hidden.</summary>
    void Refresh(LocalProfile profile)
    {
    }
}
