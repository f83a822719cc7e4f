using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Data;

namespace Duskroll.Battle.View.Hud.Scores;

/// What a scoreboard remembers of a player.
public sealed class ScorePlayerData(short id, TankController tank)
{
    public short Id { get; } = id;

    public TankController Tank { get; } = tank;

    public GameTeam Team { get; } = tank.Team;

    public BattleProfile Profile { get; } = tank.UserProfile!;

    public bool LocalPlayer { get; } = tank.IsLocalPlayer;

    public PlayerScore Score { get; set; }

    /// -1 until the player was shown.
    public int LastSeenRank { get; set; } = -1;

    /// The game time at which the place changed.
    public double LastRankChange { get; set; } = double.NegativeInfinity;
}
