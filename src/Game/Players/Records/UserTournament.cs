using Duskroll.Data;

namespace Duskroll.Players.Records;

/// <summary>The player's state in one tournament.</summary>
public sealed class UserTournament
{
    public UniqueId playerPublicId, tournamentId;
    public int currentWins, currentLoses, matchesStarted;
    public DateTime? lastFreeTournamentPlayedDate;
    public bool isInTournament, pendingAcknowledgeEnd;
    public int timesWonBeforeFreeEntry;

    /// <summary>Time until the next free entry; zero or negative when it is available.</summary>
    public TimeSpan TimeUntilNextFree => lastFreeTournamentPlayedDate is { } last
        ? last + (App.Tournaments.Get(tournamentId)?.FreeWaitTime ?? TimeSpan.Zero) - App.ServerTime
        : TimeSpan.Zero;

    public bool IsFree => TimeUntilNextFree <= TimeSpan.Zero;
}
