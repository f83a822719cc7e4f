namespace Duskroll.Battle.Maps;

/// <summary>Sitting birds that fly off when the first tank comes near.</summary>
public sealed class MapFlock
{
    public Vector2 At;

    /// <summary>Distance in metres at which a tank startles the birds.</summary>
    public float Reach = 7;

    public int Count = 14;

    public Color Colour = new(0x2A2622);

    /// <summary>True to add a mirrored copy on the other half of the map.</summary>
    public bool Twin;
}
