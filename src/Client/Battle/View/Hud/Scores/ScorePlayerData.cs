using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Data;

namespace Duskroll.Battle.View.Hud.Scores;

/// <summary>A player's data for the scoreboard.</summary>
public sealed class ScorePlayerData(short id, TankController tank)
{
    public short Id { get; } = id;

    public TankController Tank { get; } = tank;

    public GameTeam Team { get; } = tank.Team;

    public BattleProfile Profile { get; } = tank.UserProfile!;

    public bool LocalPlayer { get; } = tank.IsLocalPlayer;

    public PlayerScore Score { get; set; }

    /// <summary>Last displayed place, 1 for the first; -1 until the player was displayed.</summary>
    public int LastSeenRank { get; set; } = -1;

    /// <summary>Game time of the last change of place.</summary>
    public double LastRankChange { get; set; } = double.NegativeInfinity;
}
