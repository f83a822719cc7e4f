using Duskroll.Battle.Sim;
using Duskroll.Data;

namespace Duskroll.Battle.Net;

/// <summary>Where a player stands in a match.</summary>
public sealed record MatchContext(
    bool Playing, TankController? Tank, MatchInfo? Info, GameMode Mode, int GameTime, int PartyMembers, TournamentData? Tournament);
