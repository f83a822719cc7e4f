namespace Duskroll.Battle.Maps;

/// <summary>A boom over a road that lifts when a tank comes.</summary>
public sealed class MapGate
{
    /// <summary>Where its post stands.</summary>
    public Vector2 At;

    /// <summary>Degrees to the right of north that the boom points to.</summary>
    public float Turn;

    public float Length = 7;

    /// <summary>There is another one on the other team's side, as in a mirror.</summary>
    public bool Twin;
}
