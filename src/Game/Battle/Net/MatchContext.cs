using Duskroll.Battle.Sim;
using Duskroll.Data;

namespace Duskroll.Battle.Net;

/// <summary>State of the local player's match, for analytics.</summary>
public sealed record MatchContext(
    bool Playing, TankController? Tank, MatchInfo? Info, GameMode Mode, int GameTime, int PartyMembers, TournamentData? Tournament);
