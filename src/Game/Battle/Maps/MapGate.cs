namespace Duskroll.Battle.Maps;

/// <summary>A barrier across a road that opens for tanks.</summary>
public sealed class MapGate
{
    /// <summary>Position of the post.</summary>
    public Vector2 At;

    /// <summary>Direction of the barrier, in degrees clockwise from north.</summary>
    public float Turn;

    public float Length = 7;

    /// <summary>True to add a mirrored copy on the other half of the map.</summary>
    public bool Twin;
}
