using Duskroll.Data;

namespace Duskroll.Battle.Maps;

/// <summary>A place where tanks enter, and the way they look, in degrees to the right of north.</summary>
public sealed class MapSpawn
{
    public GameTeam Team = GameTeam.None;
    public Vector2 At;
    public float Turn;

    /// <summary>The other team has one on its side, as in a mirror.</summary>
    public bool Twin;

    internal MapSpawn Mirrored() => new()
    {
        Team = Team switch { GameTeam.A => GameTeam.B, GameTeam.B => GameTeam.A, _ => Team },
        At = At with { X = -At.X },
        Turn = -Turn,
    };
}
