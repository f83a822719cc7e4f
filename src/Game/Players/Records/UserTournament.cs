using Duskroll.Data;

namespace Duskroll.Players.Records;

/// <summary>The player's record in one tournament.</summary>
public sealed class UserTournament
{
    public UniqueId playerPublicId, tournamentId;
    public int currentWins, currentLoses, matchesStarted;
    public DateTime? lastFreeTournamentPlayedDate;
    public bool isInTournament, pendingAcknowledgeEnd;
    public int timesWonBeforeFreeEntry;

    /// <summary>How long until the player may enter without paying; nothing or less when that is now.</summary>
    public TimeSpan TimeUntilNextFree => lastFreeTournamentPlayedDate is { } last
        ? last + (App.Tournaments.Get(tournamentId)?.FreeWaitTime ?? TimeSpan.Zero) - App.ServerTime
        : TimeSpan.Zero;

    public bool IsFree => TimeUntilNextFree <= TimeSpan.Zero;
}
