namespace Duskroll.Battle.Maps;

/// <summary>Birds that sit somewhere until the first tank comes.</summary>
public sealed class MapFlock
{
    public Vector2 At;

    /// <summary>Who comes so near drives them off.</summary>
    public float Reach = 7;

    public int Count = 14;

    public Color Colour = new(0x2A2622);

    /// <summary>There are others on the other team's side, as in a mirror.</summary>
    public bool Twin;
}
