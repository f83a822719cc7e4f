namespace Duskroll.Home;

/// Where something stands on the home screen, around the tank.
public enum HomeEdge
{
    /// A small button in the strip at the left.
    Left,

    /// Across the column at the right, above its tiles: banners, one after the other.
    Event,

    /// In the strip that the tile "Events" unfolds.
    EventStrip,

    /// In the strip that the tile "Offers" unfolds.
    OfferStrip,

    /// A tile in the column at the right.
    Right,

    /// One of the sections along the bottom.
    Bottom,

    /// In the middle of the top bar. There is room for one; without any the place's name stands there.
    Notch,
}
