namespace Duskroll.Home;

/// <summary>Where something stands on the home screen, around the tank.</summary>
public enum HomeEdge
{
    /// <summary>A small button in the strip at the left.</summary>
    Left,

    /// <summary>Across the column at the right, above its tiles: banners, one after the other.</summary>
    Event,

    /// <summary>In the strip that the tile "Events" unfolds.</summary>
    EventStrip,

    /// <summary>In the strip that the tile "Offers" unfolds.</summary>
    OfferStrip,

    /// <summary>A tile in the column at the right.</summary>
    Right,

    /// <summary>One of the sections along the bottom.</summary>
    Bottom,

    /// <summary>In the middle of the top bar. There is room for one; without any the place's name stands there.</summary>
    Notch,
}
