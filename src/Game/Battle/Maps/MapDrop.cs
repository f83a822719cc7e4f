namespace Duskroll.Battle.Maps;

/// <summary>Position of a parachute drop.</summary>
public sealed class MapDrop
{
    public Vector2 At;

    /// <summary>True for a boost that lies here from the start, only in offline matches.</summary>
    public bool Offline;

    /// <summary>True to add a mirrored copy on the other half of the map.</summary>
    public bool Twin;

    internal MapDrop Mirrored() => new() { At = At with { X = -At.X }, Offline = Offline };
}
