namespace Duskroll.Home;

/// <summary>Positions on the home screen.</summary>
public enum HomeEdge
{
    /// <summary>The strip of small buttons on the left.</summary>
    Left,

    /// <summary>The banner carousel above the column on the right.</summary>
    Event,

    /// <summary>The strip that the tile "Events" opens.</summary>
    EventStrip,

    /// <summary>The strip that the tile "Offers" opens.</summary>
    OfferStrip,

    /// <summary>The column of tiles on the right.</summary>
    Right,

    /// <summary>The row of buttons at the bottom.</summary>
    Bottom,

    /// <summary>The middle of the top bar, for a single widget; the screen's name is shown when there is none.</summary>
    Notch,
}
