using Duskroll.Data;

namespace Duskroll.Battle.Maps;

/// A place where tanks enter, and the way they look, in degrees to the right of north.
public sealed class MapSpawn
{
    public GameTeam Team = GameTeam.None;
    public Vector2 At;
    public float Turn;

    /// The other team has one on its side, as in a mirror.
    public bool Twin;

    internal MapSpawn Mirrored() => new()
    {
        Team = Team switch { GameTeam.A => GameTeam.B, GameTeam.B => GameTeam.A, _ => Team },
        At = At with { X = -At.X },
        Turn = -Turn,
    };
}
