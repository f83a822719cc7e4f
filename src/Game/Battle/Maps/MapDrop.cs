namespace Duskroll.Battle.Maps;

/// A place where parachutes bring items.
public sealed class MapDrop
{
    public Vector2 At;

    /// Only a match inside the application uses it: a boost lies there from the beginning.
    public bool Offline;

    /// There is another one on the other team's side, as in a mirror.
    public bool Twin;

    internal MapDrop Mirrored() => new() { At = At with { X = -At.X }, Offline = Offline };
}
