namespace Duskroll.Battle.Maps;

/// <summary>A place where parachutes bring items.</summary>
public sealed class MapDrop
{
    public Vector2 At;

    /// <summary>Only a match inside the application uses it: a boost lies there from the beginning.</summary>
    public bool Offline;

    /// <summary>There is another one on the other team's side, as in a mirror.</summary>
    public bool Twin;

    internal MapDrop Mirrored() => new() { At = At with { X = -At.X }, Offline = Offline };
}
