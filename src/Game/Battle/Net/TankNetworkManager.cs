using Duskroll.Battle.Sim;
using Duskroll.Data;

namespace Duskroll.Battle.Net;

/// Runs the battles of this application: as a client of a room server, and as the authority of a match that it hosts
/// itself. It lives as long as the run.
public sealed partial class TankNetworkManager : Component
{
    /// Seats of a match, humans and bots together.
    public int MaxCount { get; private set; } = 8;

    /// The match being played.
    public MatchInfo? MatchInfo { get; internal set; }

    public GameRulesInfo? GameRules { get; internal set; }

    /// Tanks take no input: the match has not begun.
    public bool StopRegisteringInputs { get; set; }

    /// The match runs inside the application.
    public bool OfflineMode { get; internal set; }

    /// The tanks that are present on this run, as a player sees them.
    public List<TankController> SpawnedOnClient { get; } = new(8);

    /// Every player and bot of a match that this run decides, by player id.
    public Dictionary<int, Client> SpawnedOnServer { get; } = new(8);
}
