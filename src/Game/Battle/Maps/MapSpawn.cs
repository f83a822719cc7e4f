using Duskroll.Data;

namespace Duskroll.Battle.Maps;

/// <summary>A spawn point for tanks, with its direction in degrees clockwise from north.</summary>
public sealed class MapSpawn
{
    public GameTeam Team = GameTeam.None;
    public Vector2 At;
    public float Turn;

    /// <summary>True to add a mirrored copy for the other team.</summary>
    public bool Twin;

    internal MapSpawn Mirrored() => new()
    {
        Team = Team switch { GameTeam.A => GameTeam.B, GameTeam.B => GameTeam.A, _ => Team },
        At = At with { X = -At.X },
        Turn = -Turn,
    };
}
