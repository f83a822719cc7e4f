namespace Duskroll.Battle.Maps;

/// Birds that sit somewhere until the first tank comes.
public sealed class MapFlock
{
    public Vector2 At;

    /// Who comes so near drives them off.
    public float Reach = 7;

    public int Count = 14;

    public Color Colour = new(0x2A2622);

    /// There are others on the other team's side, as in a mirror.
    public bool Twin;
}
