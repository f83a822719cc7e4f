using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Data;

namespace Duskroll.Battle.View.Hud.Scores;

/// <summary>What a scoreboard remembers of a player.</summary>
public sealed class ScorePlayerData(short id, TankController tank)
{
    public short Id { get; } = id;

    public TankController Tank { get; } = tank;

    public GameTeam Team { get; } = tank.Team;

    public BattleProfile Profile { get; } = tank.UserProfile!;

    public bool LocalPlayer { get; } = tank.IsLocalPlayer;

    public PlayerScore Score { get; set; }

    /// <summary>-1 until the player was shown.</summary>
    public int LastSeenRank { get; set; } = -1;

    /// <summary>The game time at which the place changed.</summary>
    public double LastRankChange { get; set; } = double.NegativeInfinity;
}
