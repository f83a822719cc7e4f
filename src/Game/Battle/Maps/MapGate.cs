namespace Duskroll.Battle.Maps;

/// A boom over a road that lifts when a tank comes.
public sealed class MapGate
{
    /// Where its post stands.
    public Vector2 At;

    /// Degrees to the right of north that the boom points to.
    public float Turn;

    public float Length = 7;

    /// There is another one on the other team's side, as in a mirror.
    public bool Twin;
}
