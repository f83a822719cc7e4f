using Duskroll.Battle.Net;

namespace Duskroll.Battle.Maps;

/// A place where tanks enter, and the way they look, in degrees to the right of north.
public sealed class MapSpawn
{
    public GameTeam Team = GameTeam.None;
    public Vector2 At;
    public float Turn;
}
